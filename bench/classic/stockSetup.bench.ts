/*
 * Types three digits into one quantity of a long register and reports the longest frame; loading,
 * slowdown and the first tap come before the measured span.
 */
import type { Bench } from '../Bench.ts'
import { longestWhileTyping } from '../longestFrame.ts'

const REST_MS = 1500

/** A register of 150 rows: each digit changes its row, the sum and the draft. */
export default async function stockSetup(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'stockSetup')
  // Counted from 0, so this is the second quantity field.
  const quantity = phone.get('ai-stock-qty').nth(1)
  await quantity.waitFor()
  await phone.slowDown(4)
  await quantity.tap()
  await phone.page.waitForTimeout(REST_MS)
  const value = await longestWhileTyping(phone, quantity, '123')
  bench.figure({
    what: 'Typing a quantity into an opening stock of 150 rows, the longest frame',
    value,
    unit: 'ms',
    atMost: 50,
    slowed: 4,
  })
}
