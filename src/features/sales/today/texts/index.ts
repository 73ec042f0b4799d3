import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Day Summaries that the desk has read and nobody has checked. */
export const todayTexts = textArea<typeof en>('features/sales/today')
