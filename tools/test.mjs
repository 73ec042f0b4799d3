import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { delimiter, join } from 'node:path'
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
const report = join('.cache', 'tests.json')
rmSync(join(root, report), { force: true })

let passed = 0
let failed = 0
for (const [what, command, ...args] of [
  ['Format, imports and rules', 'biome', 'check', '.', '--diagnostic-level=error'],
  ['Types', 'tsc'],
]) {
  console.log(`\n${what}`)
  if ((await run(command, args, { env })) === 0) passed++
  else failed++
}

const chosen = isChanged ? changedTests() : asked
if (chosen.length || !isChanged) await runTests(chosen)
else console.log('\nNo test reaches what has changed.')
if (isChanged) console.log('\nRoads of a user run by their name: npm test -- banks')

console.log(`\n${passed} passed, ${failed} failed`)
process.exitCode = failed === 0 ? 0 : 1

async function runTests(args) {
  console.log('\nTests')
  const reporters = [
    '--reporter=default',
    '--reporter=./tools/secondTries.mjs',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ]
  const code = await run('vitest', ['run', '--silent=passed-only', ...reporters, ...args], { env })
  const { numPassedTests = 0, numFailedTests = 0 } = existsSync(join(root, report))
    ? JSON.parse(readFileSync(join(root, report), 'utf8'))
    : {}
  passed += numPassedTests
  // A file that doesn't even load has no failed test of its own.
  failed += code === 0 ? numFailedTests : Math.max(1, numFailedTests)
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
  const { tests, pages } = JSON.parse(found.stdout)
  env.BREVANTO_PAGES = JSON.stringify(pages)
  return [...tests, ...(pages.length ? ['src/kit/everyPiece/part1.test.tsx'] : [])]
}
