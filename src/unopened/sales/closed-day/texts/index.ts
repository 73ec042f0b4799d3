import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Closing a day from the older home, and what stays of it. */
export const closedDayTexts = textArea<typeof en>('unopened/sales/closed-day')
