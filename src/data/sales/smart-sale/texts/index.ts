import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How the reading of a sale's pages goes, and what is doubtful about a row. */
export const readSaleTexts = textArea<typeof en>('data/sales/smart-sale')
