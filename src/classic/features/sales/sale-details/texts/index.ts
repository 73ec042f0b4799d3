import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** One sale sheet with its photos, rows and money. */
export const saleDetailsTexts = textArea<typeof en>('classic/features/sales/sale-details')
