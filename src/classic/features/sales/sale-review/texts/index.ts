import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the photographed page says of a sale, beside it. */
export const saleReviewTexts = textArea<typeof en>('classic/features/sales/sale-review')
