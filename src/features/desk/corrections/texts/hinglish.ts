import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  reviewSaleDate: 'Saheji tareekh ki pushti jaanchein',
} satisfies SameAs<typeof en>
