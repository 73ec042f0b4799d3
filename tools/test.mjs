import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { delimiter, join, relative } from 'node:path'
import { findChromium, needChromium } from './chromium.mjs'
import { install, root, run, stop } from './project.mjs'

const asked = process.argv.slice(2)
const isChanged = asked.includes('--changed')
if (!asked.length)
  console.log(
    `All tests take some ten minutes${findChromium() ? '' : ', the first time a few more: a browser is installed'}. ` +
      'What you have changed, within a minute: npm test -- --changed',
  )
install()
needChromium()

// In a log, colours are only noise.
const env = process.stdout.isTTY ? {} : { NO_COLOR: '1' }
// Whoever looks for a fault, and names its test, wants to see it at the first try.
if (!asked.length) env.BREVANTO_RETRY = '2'
const report = join(root, '.cache', 'tests.json')
rmSync(report, { force: true })

let passed = 0
const failed = []
/** These passed when they were tried again. */
const flaky = []
for (const [what, command, ...args] of [
  ['Format, imports and rules', 'biome', 'check', '.', '--diagnostic-level=error'],
  ['Types', 'tsc'],
]) {
  console.log(`\n${what}`)
  if ((await run(command, args, { env })) === 0) passed++
  else failed.push(what)
}

const chosen = isChanged ? changedTests() : { tests: asked, roads: [], further: 0 }
if (chosen.tests.length || !isChanged) await runTests(chosen.tests)
else console.log('\nNo test reaches what has changed.')
if (chosen.further) console.log(`\nThese were the nearest. ${chosen.further} more need what has changed: npm test`)

if (failed.length) console.log(`\nFailed:\n  ${failed.join('\n  ')}`)
console.log(`\n${passed} passed, ${failed.length} failed`)
// Users have no second try: a fault that comes now and then comes to them, too.
if (flaky.length) console.log(`Passed only on a later try, and to be mended:\n  ${flaky.join('\n  ')}`)
if (chosen.roads.length) console.log(`Further roads that tap there: npm test -- ${chosen.roads.join(' ')}`)
process.exitCode = failed.length ? 1 : 0

async function runTests(args) {
  console.log('\nTests')
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`]
  const code = await run('vitest', ['run', '--silent=passed-only', ...reporters, ...args], { env })
  const { numPassedTests = 0, testResults = [] } = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : {}
  passed += numPassedTests
  const before = failed.length
  for (const { name, status, assertionResults } of testResults) {
    const file = relative(root, name)
    for (const { status, fullName, failureMessages } of assertionResults)
      if (status === 'passed' && failureMessages.length)
        flaky.push(`${file}: ${fullName} (${failureMessages[0].split('\n', 1)[0]})`)
    const tests = assertionResults
      .filter(({ status }) => status === 'failed')
      .map(({ fullName }) => `${file}: ${fullName}`)
    // A file that doesn't even load has no failed test of its own.
    if (status === 'failed') failed.push(...(tests.length ? tests : [file]))
  }
  if (code !== 0 && failed.length === before) failed.push(`Tests: their runner ended with code ${code}`)
}

/** The files of tests that the change reaches. Of the gallery only those pages are tried. */
function changedTests() {
  const PATH = [join(root, 'node_modules', '.bin'), process.env.PATH].join(delimiter)
  const found = spawnSync('node', ['build/changedTests.ts'], {
    cwd: root,
    env: { ...process.env, PATH },
    encoding: 'utf8',
    shell: process.platform === 'win32',
  })
  if (found.status !== 0) stop(`What has changed could not be told:\n${found.stderr}`)
  const { tests, pages, roads, further } = JSON.parse(found.stdout)
  env.BREVANTO_PAGES = JSON.stringify(pages)
  const parts = [1, 2, 3, 4, 5, 6].slice(0, pages.length)
  // What a screen does with a tap, only a road tells. The nearest one goes along.
  const nearest = roads.splice(0, 1)
  const pieces = parts.map((part) => `src/kit/everyPiece/part${part}.test.tsx`)
  return { tests: [...tests, ...pieces, ...nearest], roads, further }
}
