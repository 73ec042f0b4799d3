import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How a supplier's bill is read. What the form itself says lies in `data/stock/purchases`. */
export const smartPurchaseTexts = textArea<typeof en>('classic/features/purchases/smart-purchase')
