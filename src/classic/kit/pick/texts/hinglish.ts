/*
 * Hindi in Latin letters, checked against the English type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selectShop: 'Dukaan chunein',
  noShops: 'Koi dukaan nahi hai',
} satisfies SameAs<typeof en>
