import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What notices about sale sheets say, also as the last words of a group. */
export const saleSheetNoticeTexts = textArea<typeof en>('data/sales/sale-sheets/notices')
