/*
 * Measures the form for a day's sale on one slowed phone, first while digits are typed, then while
 * the wheel scrolls. The filters are cleared before the slowdown, so both figures meet the full
 * list but not the cost of bringing it. Typing is set beside the same measure on a bare page.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestFrame, longestWhileTyping } from '../longestFrame.ts'

/** A day's sale that is typed by hand, in the shop with 2,400 goods. */
export default async function salesEntry(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const { page } = phone
  await phone.signIn('9000000003')
  await bench.piece(phone, 'salesEntry')
  // All 2,400 are in view.
  await phone.get('sale-clear-filters').tap()
  const slowed = 4
  await phone.slowDown(slowed)
  const field = page.locator('[data-testid^="sale-qty-"]').first()
  await field.tap()
  const typing = 'Typing a number of bottles among 2,400 goods, the longest frame'
  const typed = await longestWhileTyping(phone, field, '123')
  const bare = await onBarePage(bench, 'typing', slowed)
  bench.figure({ what: typing, value: typed, unit: 'ms', atMost: 50, slowed, bare })
  // The wheel scrolls what lies under the mouse, so it has to be over the list.
  await page.mouse.move(200, 500)
  const value = await longestFrame(phone, async () => {
    // 30 turns of 300 ask for 9,000 px.
    for (let step = 0; step < 30; step++) {
      await page.mouse.wheel(0, 300)
      await page.waitForTimeout(30)
    }
  })
  bench.figure({ what: 'Scrolling through them, the longest frame', value, unit: 'ms', atMost: 50, slowed })
}
