import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The rows that were read, how they were paid, and the booking. */
export const saleResultTexts = textArea<typeof en>('classic/features/sales/smart-sale/result')
