/*
 * Telugu wording for label photos, checked against the type of the English texts, from which `mrp`
 * and `why` get theirs.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notVerified: 'ఫోటో సరిచూడలేకపోయాం',
  priceRead: (mrp) => `వెనుక ఫోటోలో MRP ${mrp} ఉంది — కింద చూడండి.`,
  verified: 'ఫోటో సరిచూశాం.',
  savedUnverified: 'ఫోటో సేవ్ అయింది, కానీ దానంతట అదే సరిచూడలేదు.',
  savedUnverifiedFor: (why) => `ఫోటో సేవ్ అయింది, కానీ దానంతట అదే సరిచూడలేదు (${why}).`,
  selectShopFirst: 'ముందు దుకాణం ఎంచుకోండి.',
} satisfies SameAs<typeof en>
