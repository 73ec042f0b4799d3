import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What notices about cash say. */
export const cashNoticeTexts = textArea<typeof en>('data/money/cash/notices')
