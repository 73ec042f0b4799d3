import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The last look at a sale's rows before they are booked. */
export const salesSummaryTexts = textArea<typeof en>('classic/features/sales/sales-summary')
