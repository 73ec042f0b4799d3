import { type Bench, median } from './Bench.ts'

const OPENINGS = 9

export default async function database(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const times: number[] = []
  for (let opening = 0; opening < OPENINGS; opening++) {
    const { ms, kept } = await bench.piece<{ ms: number; kept: string }>(phone, 'openDatabase')
    if (kept !== 'file') throw new Error('The database did not open on disk')
    times.push(ms)
  }
  // The first opening makes the file; every later one is what a user meets.
  bench.figure({ what: 'Open the database', value: Math.round(median(times.slice(1))), unit: 'ms' })
}
