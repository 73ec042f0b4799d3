import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What notices about the reports of a day say. */
export const dayReportNoticeTexts = textArea<typeof en>('data/money/day-reports/notices')
