/*
 * Measures the longest frame while a search is typed into the full catalogue of brands, next to
 * typing on an equally slowed bare page.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestWhileTyping } from '../longestFrame.ts'

/** The catalogue of all brands. */
export default async function brands(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'brands')
  const search = phone.get('catalogue-search')
  // Typing starts only once a brand is drawn; before that there would be no list to filter.
  await phone.page.locator('article').first().waitFor()
  const slowed = 4
  await phone.slowDown(slowed)
  const value = await longestWhileTyping(phone, search, 'golden lotus')
  const what = 'Typing into the search of the catalogue of brands, the longest frame'
  const bare = await onBarePage(bench, 'typing', slowed)
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed, bare })
}
