/*
 * Hindi label of the sale date review button, checked against English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  reviewSaleDate: 'दी हुई तारीख़ देखें',
} satisfies SameAs<typeof en>
