/*
 * Fills one shop with approved sheets of a single day, then measures the longest task from the tap
 * on the calendar until its total is seen. The phone is slowed after the gallery has loaded.
 */
import type { Bench } from './Bench.ts'
import { longestTask, quietlySeen } from './longestTask.ts'

const SHEETS = 1000

/** A month of 1,000 sheets in the calendar. */
export default async function salesCalendar(bench: Bench): Promise<void> {
  const { standIn } = bench
  const shop = (await standIn.call('GET /standin/world')).shops[0]
  // Moves the clock on by five and a half hours before cutting out the date: 20:00 UTC gives the
  // next day.
  const date = new Date(Date.now() + 19_800_000).toISOString().slice(0, 10)
  for (let at = 0; at < SHEETS; at++) {
    await standIn.call('POST /standin/sheet', { shop_id: shop.id, date, status: 'approved', amount: 60_000, rows: 20 })
  }
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.page.goto('/gallery.html?phone#SalesHistory.older')
  await phone.get('gallery-calendar').waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  const value = await longestTask(phone, async () => {
    await phone.get('gallery-calendar').tap()
    await quietlySeen(phone, 'calendar-total')
  })
  bench.figure({ what: 'A month of 1,000 sheets, longest task', value, unit: 'ms', atMost: 50, slowed })
}
