/*
 * Hindi texts; `satisfies` has the compiler compare them with the English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selectShop: 'दुकान चुनें',
  noShops: 'कोई दुकान नहीं है',
} satisfies SameAs<typeof en>
