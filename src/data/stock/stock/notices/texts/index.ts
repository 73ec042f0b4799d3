import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What notices about the stock say. */
export const stockNoticeTexts = textArea<typeof en>('data/stock/stock/notices')
