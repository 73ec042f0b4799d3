import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Photographed pages of the sale register: taking and sending them, what was read, what must be checked or corrected. */
export const saleSheetTexts = textArea<typeof en>('data/sales/sale-sheets')
