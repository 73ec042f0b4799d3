import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The money of a closed sale: its payment, and the report that closes it. */
export const saleFinanceTexts = textArea<typeof en>('features/desk/day-close/payment')
