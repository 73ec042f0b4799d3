import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the notices of several subjects say. */
export const noticeTexts = textArea<typeof en>('data/chat/chat/notices')
