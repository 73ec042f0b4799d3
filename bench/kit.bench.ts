import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { build } from 'vite'
import { type Bench, median } from './Bench.ts'

const SLOWED = 4
const TIMES = 15
/** From its third start on the browser has an app's code compiled. Nobody's list opens in an app that never ran before. */
const EARLIER_STARTS = 3

export default async function kit(bench: Bench): Promise<void> {
  bench.figure({
    what: 'JavaScript of a page with a button, a field, a sheet and a notice, compressed',
    value: await weigh('kitPage'),
    unit: 'kB',
    atMost: 85,
  })

  const phone = await bench.newPhone({ slowed: SLOWED })
  const times: number[] = []
  for (let time = 0; time < EARLIER_STARTS + TIMES; time++) times.push(await bench.piece<number>(phone, 'showRows'))
  bench.figure({
    what: 'Show 300 rows',
    value: Math.round(median(times.slice(EARLIER_STARTS))),
    unit: 'ms',
    atMost: 115,
    slowed: SLOWED,
  })
}

/** Built alone, so that no other page decides how its files are cut. */
async function weigh(page: string): Promise<number> {
  const here = import.meta.dirname
  const built = await build({
    root: join(here, page),
    configFile: join(here, 'vite.config.ts'),
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: join(here, page, 'index.html') } },
  })
  const files = [built].flat().flatMap((one) => ('output' in one ? one.output : []))
  const scripts = files.flatMap((file) => (file.type === 'chunk' && !file.isDynamicEntry ? [file.code] : []))
  const bytes = scripts.reduce((sum, code) => sum + gzipSync(code, { level: 9 }).length, 0)
  return Math.round(bytes / 100) / 10
}
