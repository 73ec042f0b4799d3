import type { Bench } from '../Bench.ts'
import { longestTask, quietlySeen } from '../longestTask.ts'

const SHEETS = 400
const ROWS = 20
/** Until the report stands; to look for it would cost the page time. */
const REST_MS = 8000

/** A year of sheets, added up on the phone. */
export default async function salesReport(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const sheet = { shop_id: shops[0].id, days: SHEETS, rows: ROWS, amount: 90_000, status: 'approved' }
  await bench.standIn.call('POST /standin/sheet', sheet)
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'salesReport')
  await quietlySeen(phone, 'report-total')
  await phone.slowDown(4)
  const value = await longestTask(phone, async () => {
    await phone.get('report-oneYear').tap()
    await phone.page.waitForTimeout(REST_MS)
  })
  if (!/\d{3}/.test(`${await phone.get('report-count').textContent()}`)) throw new Error('The report is not there yet')
  const what = `${SHEETS} sale sheets of ${ROWS} rows become a report, the longest time that the page stood still`
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed: 4 })
}
