/*
 * Hindi wording in Latin letters for label photos, held to the English texts by `satisfies`, which
 * also types `mrp` and `why`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notVerified: 'Photo nahi jaanchi gayi',
  priceRead: (mrp) => `Peechhe ki photo mein MRP ${mrp} hai — neeche dekh lein.`,
  verified: 'Photo jaanch li.',
  savedUnverified: 'Photo save ho gayi, par apne aap jaanchi nahi gayi.',
  savedUnverifiedFor: (why) => `Photo save ho gayi, par apne aap jaanchi nahi gayi (${why}).`,
  selectShopFirst: 'Pehle dukaan chunein.',
} satisfies SameAs<typeof en>
