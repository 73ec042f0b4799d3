/*
 * Runs the walk tests again and again on random seeds and prints the faults they find. Arguments
 * narrow the choice of walks by part of their path. With SEED set, the chosen walks run once on
 * that seed; otherwise several loops run side by side and share one round counter and the tallies
 * of days and faults, until a signal or a run without a report sets isOver.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { basename, join, relative } from 'node:path'
import { install, root, run, stop } from './project.mjs'

const { PROCESSES = availableParallelism(), SEED, SECONDS = 60 } = process.env
const asked = process.argv.slice(2)
install()

const all = readdirSync(join(root, 'src'), { recursive: true })
  .filter((path) => path.endsWith('.walk.test.ts'))
  .map((path) => join('src', path))
const walks = all.filter((path) => asked.length === 0 || asked.some((name) => path.includes(name)))
if (walks.length === 0) stop(`No walk is called so. There are:\n  ${all.join('\n  ')}`)

const folder = join(root, '.cache', 'days')
mkdirSync(folder, { recursive: true })
/** How many each walk has gone through. */
const days = new Map()
let rounds = 0
let isOver = false
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.on(signal, () => {
    isOver = true
  })
}
/** How often each fault was found. The figures in it differ from day to day. */
const faults = new Map()
if (SEED) await walkOnce(walks, SEED, 1, 0)
else {
  console.log(`New days in ${PROCESSES} processes, until you end it (Ctrl+C)`)
  await Promise.all(Array.from({ length: Number(PROCESSES) }, (_, at) => walkOn(at)))
}

async function walkOn(process) {
  while (!isOver) {
    // The shared counter deals the walks out in turn across the loops: with 3 walks, the first
    // four runs take walks 0, 1, 2 and 0.
    await walkOnce([walks[rounds++ % walks.length]], Math.floor(Math.random() * 2 ** 31), SECONDS, process)
    const walked = [...days].map(([walk, count]) => `${walk} ${count}`).join(', ')
    console.log(`${new Date().toTimeString().slice(0, 5)}  ${faults.size} faults; days: ${walked}`)
  }
}

async function walkOnce(paths, seed, seconds, process) {
  const report = join(folder, `${process}.json`)
  // A report left by an earlier run would otherwise be read as this one's if vitest wrote none.
  rmSync(report, { force: true })
  const options = ['--project', 'node', '--silent', '--reporter=json', `--outputFile=${report}`]
  const env = { DAYS_SEED: String(seed), DAYS_SECONDS: String(seconds) }
  await run('vitest', ['run', ...paths, ...options], { env, stdio: 'ignore' })
  if (isOver) return
  if (!existsSync(report)) {
    isOver = true
    // Once more, to see why.
    return run('vitest', ['run', ...paths, ...options], { env })
  }
  for (const { name, message, assertionResults } of JSON.parse(readFileSync(report, 'utf8')).testResults) {
    if (message) tell(relative(root, name), message, message)
    for (const { fullName, status, meta, failureMessages } of assertionResults) {
      const walk = basename(name, '.walk.test.ts')
      days.set(walk, (days.get(walk) ?? 0) + (meta.days ?? 0))
      if (status === 'failed') tell(fullName, meta.found ?? failureMessages.join('\n'), meta.why ?? '')
      // Its process has ended under it, and reports no fault.
      else if (status !== 'passed' || !meta.days) tell(fullName, '', 'It ended before it was through')
    }
  }
}

function tell(walk, story, why) {
  // Digits become #, so "3 left, not 5" and "12 left, not 9" in the same walk count as one fault,
  // and only the first is printed in full.
  const key = `${walk} ${why.replaceAll(/\d+/g, '#')}`
  const times = (faults.get(key) ?? 0) + 1
  faults.set(key, times)
  if (times > 1) console.log(`Again (${times}): ${why.split('\n')[0]}`)
  else console.log(`\n${walk}\n${story}\n${why}\n`)
}
