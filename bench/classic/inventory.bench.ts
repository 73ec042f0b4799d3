/*
 * Measures the longest frame in the older inventory twice: while a search is typed, then while the
 * tiles scroll. Both run on the same slowed phone, so the search has to be cleared in between.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestFrame, longestWhileTyping } from '../longestFrame.ts'

/** The older inventory of the shop with 2,400 goods. */
export default async function inventory(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'inventory')
  await phone.get('grid-mode-grid').tap()
  await phone.get('grid-search-toggle').tap()
  const search = phone.get('grid-search')
  const slowed = 4
  await phone.slowDown(slowed)
  const typed = await longestWhileTyping(phone, search, 'golden lotus')
  // Makes sure the search really found its goods, so the figure isn't that of a field without
  // effect.
  await phone.get('grid-goods').getByText('Golden Lotus').first().waitFor()
  const bare = await onBarePage(bench, 'typing', slowed)
  const what = 'Typing into the search of the inventory, the longest frame'
  bench.figure({ what, value: typed, unit: 'ms', atMost: 50, slowed, bare })

  await search.fill('')
  // Time for the full list to come back, so that drawing it doesn't count as scrolling.
  await phone.page.waitForTimeout(1000)
  const scrolled = await longestFrame(phone, () =>
    phone.get('grid-scroll').evaluate(async (list) => {
      // 60 steps of 120 pixels cover up to 7,200. Waiting for a frame after each keeps the steps
      // from merging into one jump.
      for (let step = 0; step < 60; step++) {
        list.scrollBy(0, 120)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  bench.figure({ what: '… its tiles scrolled, the longest frame', value: scrolled, unit: 'ms', atMost: 50, slowed })
}
