/*
 * Hindi label of the button that leads to a sale date's review.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  reviewSaleDate: 'सहेजी तारीख़ की पुष्टि जाँचें',
} satisfies SameAs<typeof en>
