/*
 * Fills a report with 20 expenses that have a purpose but no amount, and submits it so that their
 * mistakes show. Then it slows the phone and types into two fields, one after the other, with a
 * figure for each.
 */
import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const EXPENSES = 20
const REST_MS = 1500

/** The longest report that somebody can write, with every field watched for mistakes. */
export default async function dayAccounts(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000006')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-skhate-in-hand').waitFor()
  await phone.get('v2-skhate-likho').tap()
  for (let row = 0; row < EXPENSES; row++) {
    await phone.get('v2-hisaab-expense-add').tap()
    // Rows count from 0, so the last one is 19.
    await phone.get(`v2-hisaab-expense-purpose-${row}`).fill(`Auto ${row}`)
  }
  // Rows without an amount: from now on each of them says so.
  await phone.get('v2-hisaab-submit').tap()
  await phone.page.waitForTimeout(REST_MS)
  await phone.slowDown(4)
  // One field is the empty amount of the last row, the other the purpose of the first, which
  // already holds "Auto 0".
  for (const [what, field, typed] of [
    ['an amount', `v2-hisaab-expense-amount-${EXPENSES - 1}`, '1234567.50'],
    ['a purpose', 'v2-hisaab-expense-purpose-0', ' to the bank'],
  ] as const) {
    await phone.get(field).focus()
    // What the focus sets off is over before the first digit is measured.
    await phone.page.waitForTimeout(REST_MS)
    const value = await longestFrame(phone, () => phone.get(field).pressSequentially(typed, { delay: 60 }))
    const name = `Typing ${what} into a day's report with ${EXPENSES} expenses, the longest frame`
    bench.figure({ what: name, value, unit: 'ms', atMost: 50, slowed: 4 })
  }
}
