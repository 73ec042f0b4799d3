import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Amounts in the questions of a day's close. */
export const closedAmountTexts = textArea<typeof en>('features/desk/day-close')
