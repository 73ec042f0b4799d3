/*
 * Measures the longest frame while a bottle count is typed into an audit that is already largely
 * filled in. The same kind of typing on a bare page, equally slowed, is reported beside it.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestWhileTyping } from '../longestFrame.ts'

/** Bottles are counted, with 300 products counted already. */
export default async function audits(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'stockAudit')
  await phone.get('audit-tab-inventory').tap()
  const field = phone.page.locator('input[data-testid^="audit-count-"]').first()
  // The field has to be there before the phone is slowed, so that drawing the list doesn't fall
  // into the measurement.
  await field.waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  await field.tap()
  const value = await longestWhileTyping(phone, field, '123')
  const bare = await onBarePage(bench, 'typing', slowed)
  const what = 'Typing how many bottles were counted, with 300 products counted, the longest frame'
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed, bare })
}
