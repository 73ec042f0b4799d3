import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the desk finds wrong with a page, at length. */
export const sheetMistakeTexts = textArea<typeof en>('data/sales/sale-sheets/mistakes')
