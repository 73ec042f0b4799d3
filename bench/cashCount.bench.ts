/*
 * Measures how long a typed digit takes to reach the total of a cash count while a very long chat
 * lies beneath the panel. The same typing on a bare page shows the browser's share.
 */
import type { Bench } from './Bench.ts'
import { onBarePage } from './barePage.ts'
import { typedDigits } from './typedDigits.ts'

const MANAGER = '9000000003'

/** How long a digit takes in the panel that lies over a group of 10,000 messages. */
export default async function cashCount(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn(MANAGER)
  const group = phone.page.locator('[data-testid^="v2-hisaab-"]', { hasText: 'Balaji Wines Station Road' })
  // The group stays open under the panel; its messages are the load being tested.
  await group.first().tap()
  await phone.get('v2-photo').tap()
  await phone.get('v2-srot-cash_count').tap()
  await phone.get('cash-note-500').tap()
  // Slowed after the panel is ready, so opening the group isn't held up.
  await phone.slowDown(6)
  bench.figure({
    what: 'A digit of a cash count on screen, over 10,000 messages',
    value: await typedDigits(phone, 'cash-count-total'),
    unit: 'ms',
    atMost: 50,
    slowed: 6,
    bare: await onBarePage(bench, 'digits', 6),
  })
}
