/*
 * Gives one shop a year of sheets, then goes from the total down to the single lines in three taps
 * and scrolls through the list at the end. The first figure is the longest task of the three taps,
 * the second the longest frame of the scrolling, which needs the list that the last tap opened.
 */
import type { Bench } from './Bench.ts'
import { finger, longestFrame } from './longestFrame.ts'
import { longestTask, quietlySeen } from './longestTask.ts'

const BOUND_MS = 50
const SHEETS = 365
const REST_MS = 1000
const DAY_MS = 86_400_000

/** What a shop has sold in a year: 365 sheets of 20 rows. */
export default async function today(bench: Bench): Promise<void> {
  const { standIn } = bench
  const shop = (await standIn.call('GET /standin/world')).shops[0]
  for (let back = 0; back < SHEETS; back++) {
    // One sheet a day, from today back to 364 days ago.
    const date = new Date(Date.now() - back * DAY_MS).toISOString().slice(0, 10)
    await standIn.call('POST /standin/sheet', { shop_id: shop.id, date, status: 'approved', amount: 60_000, rows: 20 })
  }
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  const slowed = 4
  await phone.slowDown(slowed)
  await phone.get('v2-tab-1').tap()
  await phone.get('v2-bikri-chip-aur').tap()
  await phone.get('v2-bikri-sab').tap()
  await phone.get('v2-aaj-kul-jod').waitFor()
  const steps = [`v2-aaj-${shop.id}`, 'sales-brand-brand:bluekite', 'sales-size-650ml', 'sales-source-images']
  const tasks: number[] = []
  // What one tap brings up is what the next one taps: at 0 taps the first step and waits for the
  // second. Four steps make three measurements.
  for (const [at, next] of steps.slice(1).entries()) {
    await phone.page.waitForTimeout(REST_MS)
    const tap = await finger(phone, phone.get(steps[at]!))
    tasks.push(
      await longestTask(phone, async () => {
        await tap()
        await quietlySeen(phone, next)
      }),
    )
  }
  // The largest, not the median: these are three different screens, and the slowest must keep the
  // bound.
  const opened = Math.max(...tasks)
  const what = 'The sales of a year, down to their lines, longest task'
  bench.figure({ what, value: opened, unit: 'ms', atMost: BOUND_MS, slowed })

  const scrolled = await longestFrame(phone, () =>
    phone.page.getByTestId('sales-list').evaluate(async (list) => {
      for (let step = 0; step < 120; step++) {
        list.scrollBy(0, 300)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  bench.figure({ what: '… scrolled through, the longest frame', value: scrolled, unit: 'ms', atMost: BOUND_MS, slowed })
}
