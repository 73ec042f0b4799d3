import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Taking proven expenses out of the cash. */
export const cashExpenseTexts = textArea<typeof en>('data/desk/corrections/cashExpense')
