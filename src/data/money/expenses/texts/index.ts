import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What a shop spends: its usual heads, and writing an expense. */
export const expenseTexts = textArea<typeof en>('data/money/expenses')
