/*
 * Telugu texts, held to the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selectShop: 'దుకాణం ఎంచుకోండి',
  noShops: 'దుకాణాలు లేవు',
} satisfies SameAs<typeof en>
