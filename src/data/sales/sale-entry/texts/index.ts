import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What is said about a sale wherever older pages enter, check or show one. */
export const olderSaleTexts = textArea<typeof en>('data/sales/sale-entry')
