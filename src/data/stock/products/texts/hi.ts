/*
 * Hindi wording for label photos; `satisfies` holds it to the English texts and gives `mrp` and
 * `why` their types.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notVerified: 'फ़ोटो नहीं जाँची गई',
  priceRead: (mrp) => `पीछे की फ़ोटो में MRP ${mrp} है — नीचे देख लें।`,
  verified: 'फ़ोटो जाँच ली।',
  savedUnverified: 'फ़ोटो सेव हो गई, पर अपने आप जाँची नहीं गई।',
  savedUnverifiedFor: (why) => `फ़ोटो सेव हो गई, पर अपने आप जाँची नहीं गई (${why})।`,
  selectShopFirst: 'पहले दुकान चुनें।',
} satisfies SameAs<typeof en>
