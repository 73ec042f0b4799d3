/*
 * Puts one sheet on the server before the phone starts, finds its button in the first group by the
 * id the server gave back, and measures the longest task from the tap until the sheet's own button
 * is seen.
 */
import type { Bench } from './Bench.ts'
import { longestTask, quietlySeen } from './longestTask.ts'

const [BOUND_MS, ROWS] = [50, 200] as const

/** Opening a long sale sheet in its group, of which every fifth row is yellow. */
export default async function sheetCheck(bench: Bench): Promise<void> {
  const { standIn } = bench
  const { shopId } = (await standIn.call('GET /standin/world')).daily_sales[0]
  // With 200 rows, 40 are yellow.
  const sheet = { shop_id: shopId, amount: 400_000, rows: ROWS, yellow: ROWS / 5 }
  const { id } = await standIn.call('POST /standin/sheet', sheet)
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.page.locator('[data-testid^="v2-hisaab-"]').first().tap()
  await phone.get('v2-neeche-jao').tap()
  const open = phone.get(`v2-parcha-kholo-${id}`)
  // The button must be there before the phone is slowed, or the group's loading would run into the
  // measurement.
  await open.waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  const value = await longestTask(phone, async () => {
    await open.tap()
    await quietlySeen(phone, 'parcha-manzoor')
  })
  bench.figure({ what: 'A sale sheet of 200 rows, opened, longest task', value, unit: 'ms', atMost: BOUND_MS, slowed })
}
