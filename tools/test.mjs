import { existsSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { needChromium } from './chromium.mjs'
import { install, root, run } from './project.mjs'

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

console.log('\nTests')
const reporters = [
  '--reporter=default',
  '--reporter=./tools/secondTries.mjs',
  '--reporter=json',
  `--outputFile.json=${report}`,
]
const code = await run('vitest', ['run', '--silent=passed-only', ...reporters, ...process.argv.slice(2)], { env })
const { numPassedTests = 0, numFailedTests = 0 } = existsSync(join(root, report))
  ? JSON.parse(readFileSync(join(root, report), 'utf8'))
  : {}
passed += numPassedTests
// A file that doesn't even load has no failed test of its own.
failed += code === 0 ? numFailedTests : Math.max(1, numFailedTests)

console.log(`\n${passed} passed, ${failed} failed`)
process.exitCode = failed === 0 ? 0 : 1
