/*
 * Measures one phone twice, first while three digits go into a quantity field, then while the
 * wheel turns over the list. The phone is slowed once the field is there, so loading isn't part of
 * it. The typing figure carries a second value, taken on a bare page at the same slowdown.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestFrame, longestWhileTyping } from '../longestFrame.ts'

/** A delivery that is counted down the list, in the shop with 2,400 goods. */
export default async function purchaseByHand(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const { page } = phone
  await phone.signIn('9000000003')
  await bench.piece(phone, 'purchaseByHand')
  const field = page.locator('input[data-testid^="buy-qty-"]').first()
  await field.waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  await field.tap()
  const typing = 'Typing how many bottles have come among 2,400 goods, the longest frame'
  const typed = await longestWhileTyping(phone, field, '123')
  const bare = await onBarePage(bench, 'typing', slowed)
  bench.figure({ what: typing, value: typed, unit: 'ms', atMost: 50, slowed, bare })
  // The wheel acts on what lies under the mouse.
  await page.mouse.move(200, 500)
  const value = await longestFrame(phone, async () => {
    // 30 turns of 300 ask for 9,000 px in at least 900 ms.
    for (let step = 0; step < 30; step++) {
      await page.mouse.wheel(0, 300)
      await page.waitForTimeout(30)
    }
  })
  bench.figure({
    what: 'Scrolling through the goods of a delivery, the longest frame',
    value,
    unit: 'ms',
    atMost: 50,
    slowed,
  })
}
