import { buildDemo } from './build.mjs'
import { needChromium } from './chromium.mjs'
import { install, run, stop } from './project.mjs'

install()
needChromium()
const folder = '.cache/bench-app'
// Without the gallery: what it shares with the app would lie in files that the first page has to load whole.
process.env.BREVANTO_BENCH = 'yes'
const pieces = ['build', '--config', 'bench/vite.config.ts', '--outDir', folder, '--logLevel', 'error']
if (!(await buildDemo(folder, 'bench')) || (await run('vite', pieces)) !== 0)
  stop('The app could not be built. The lines above say why.')
process.exitCode = await run('node', ['bench/run.ts', ...process.argv.slice(2)])
if (process.argv.length === 2) console.log('\nThe figures are in bench/results.md')
