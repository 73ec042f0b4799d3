/*
 * Takes two figures from one phone: the median time until a new message shows, then the late
 * frames while scrolling. The second is judged against a bare list measured in the same runs, so
 * its bound moves with the machine.
 */
import { type Bench, median } from './Bench.ts'

const TIMES = 3

export default async function reading(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const times = await bench.piece<number[]>(phone, 'showMessage')
  const shown = Math.round(median(times) * 10) / 10
  bench.figure({ what: 'A new message on screen, below 10,000 others', value: shown, unit: 'ms', atMost: 16 })

  await phone.slowDown(6)
  const runs: { group: number; bare: number }[] = []
  for (let time = 0; time < TIMES; time++) runs.push(await bench.piece(phone, 'scrollMessages'))
  const bare = median(runs.map((run) => run.bare))
  // Ten late frames on the bare list allow 13 here, and none allow none.
  bench.figure({
    what: `Late frames while scrolling through 10,000 messages (a bare list: ${bare})`,
    value: median(runs.map((run) => run.group)),
    unit: 'frames',
    atMost: Math.round(bare * 1.3),
    slowed: 6,
  })
}
