import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The day's report of a shop's staff: writing and sending it, reading it, and comparing it with the sale sheets. */
export const dayReportTexts = textArea<typeof en>('data/money/day-reports')
