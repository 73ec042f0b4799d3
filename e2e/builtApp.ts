import { readFile } from 'node:fs/promises'
import { availableParallelism } from 'node:os'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'
import { buildConstants } from '../build/buildConstants.ts'
import { buildDemo } from '../tools/build.mjs'
import { processorsLeft } from './patience.ts'

/** A folder of its own, so that tests don't disturb what `npm start` is serving. */
export const APP_FOLDER = '.cache/e2e-app'
const SCRIPTS = '.cache/e2e-scripts'

/** Builds the app once for all roads. With BREVANTO_URL they walk on a server that runs already. */
export default async function builtApp({ config }: TestProject): Promise<void> {
  const [all, left] = [availableParallelism(), await processorsLeft()]
  // No road keeps a processor busy all the time.
  const carried = Math.ceil(left * 1.5)
  if (carried < config.maxWorkers) {
    console.log(`Of ${all} processors only ${left.toFixed(1)} are free: the roads will take longer.`)
    config.maxWorkers = carried
  }
  config.testTimeout *= Math.max(1, all / left)
  const isBuilt = Promise.all([process.env.BREVANTO_URL || buildDemo(APP_FOLDER), buildPutSession()])
  if (!(await isBuilt)[0]) throw new Error('The app could not be built')
}

/** For `Phone.signIn`. */
export const buildPutSession = () =>
  build({
    configFile: false,
    mode: 'demo',
    logLevel: 'error',
    define: { ...buildConstants('demo'), 'process.env.NODE_ENV': '"production"' },
    build: {
      outDir: SCRIPTS,
      copyPublicDir: false,
      minify: false,
      lib: { entry: 'e2e/putSession.ts', formats: ['iife'], name: 'made', fileName: () => 'putSession.js' },
      // What signing in never reaches would be written into the one file, 10 MB of it.
      rolldownOptions: { external: /browser(TextReader|Databases|Pdf|QrScanner)\.ts$/ },
    },
  })

export const putSessionScript = () => readFile(`${SCRIPTS}/putSession.js`, 'utf8')
