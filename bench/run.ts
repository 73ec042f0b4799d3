/*
 * Builds the app once, then runs the bench files one after another in order of name, each with a
 * server and a Bench of its own, and collects their figures as table rows. A file that fails or
 * takes too long gives one failed row and a failing exit code, and the next one still runs. Names
 * on the command line choose the files.
 */
import { globSync, writeFileSync } from 'node:fs'
import { cpus, hostname, loadavg } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { buildPutSession } from '../e2e/builtApp.ts'
import { StandIn } from '../e2e/StandIn.ts'
import { Bench, type Figure } from './Bench.ts'

/** A page that never answers would keep all later files from being measured. */
const LONGEST_MS = 300_000
const PICTURE_MS = 17

const here = import.meta.dirname
const only = process.argv.slice(2)
const rows: string[] = []
/**
 * Read before the build, whose own load would otherwise make the machine look busy.
 */
const busy = (loadavg()[0] ?? 0) / cpus().length

await buildPutSession()
for (const file of globSync('**/*.bench.ts', { cwd: here }).sort()) {
  if (only.length && !only.some((name) => file.includes(name))) continue
  console.log(file)
  const bench = new Bench(await StandIn.start('.cache/bench-app'))
  try {
    const { default: measure } = await import(join(here, file))
    await Promise.race([measure(bench), tooLong()])
    // Reached when the whole file has run: figures taken before a failure don't enter the table.
    rows.push(...bench.figures.map(row))
  } catch (error) {
    console.error(error)
    rows.push(`| ${file} | failed | | | |`)
    process.exitCode = 1
  } finally {
    await Promise.race([bench.end(), tooLong()]).catch(console.error)
  }
}

const [processor] = cpus()
const machine = `${hostname()}, ${cpus().length} × ${processor?.model.trim() || process.arch}`
const head = `# Figures\n\n${machine}, ${new Date().toISOString().slice(0, 10)}, by \`npm run bench\`.${
  busy > 0.5 ? ' The machine was busy with other work, so all times are too long.' : ''
}

"A bare page" is what the same tap or letter takes where nothing of the app runs. What that is above one picture (${PICTURE_MS} ms) is the machine's, and doesn't count against a bound.`
const table = ['| what | measured | a bare page | bound | processor |', '|---|---|---|---|---|', ...rows].join('\n')
// A run of chosen files is printed, so that it doesn't replace the full table in results.md.
if (only.length) console.log(`\n${table}`)
else writeFileSync(join(here, 'results.md'), `${head}\n\n${table}\n`)

async function tooLong(): Promise<never> {
  // Without a ref, a timer that lost its race doesn't keep the process alive.
  await wait(LONGEST_MS, undefined, { ref: false })
  throw new Error(`It took more than ${LONGEST_MS / 1000} s`)
}

function row({ what, value, unit, atMost, slowed = 1, bare }: Figure): string {
  // With 70 ms measured and 40 on the bare page, 23 are taken off and 47 are held against the
  // bound, while the table still shows 70. A bare page of 17 ms or less takes nothing off.
  const ours = value - Math.max(0, (bare ?? 0) - PICTURE_MS)
  const bound = atMost === undefined ? '' : `${atMost} ${unit}${ours > atMost ? ', **exceeded**' : ''}`
  const beside = bare === undefined ? '' : `${bare} ${unit}`
  return `| ${what} | ${value} ${unit} | ${beside} | ${bound} | ${slowed > 1 ? `slowed ${slowed} times` : 'as it is'} |`
}
