/*
 * Types a brand's name into the search of a slowed phone and reports the longest frame, beside the
 * same measure on a bare page.
 */
import type { Bench } from '../Bench.ts'
import { onBarePage } from '../barePage.ts'
import { longestWhileTyping } from '../longestFrame.ts'

/** The older page of a shop's stock by brand, with 2,400 goods. */
export default async function stockValue(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'stockValue')
  const search = phone.get('stock-search')
  await search.tap()
  const slowed = 4
  await phone.slowDown(slowed)
  const value = await longestWhileTyping(phone, search, 'golden lotus')
  // Proves that the search has led to its brand; without it the bench fails and no figure is
  // given.
  await phone.get('stock-brand-Golden Lotus').waitFor()
  const what = 'Typing into the search of the stock by brand, the longest frame'
  const bare = await onBarePage(bench, 'typing', slowed)
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed, bare })
}
