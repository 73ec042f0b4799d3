/*
 * The same label in Hindi written with Latin letters.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  reviewSaleDate: 'Di hui taareekh dekhein',
} satisfies SameAs<typeof en>
