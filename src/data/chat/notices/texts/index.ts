import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the desk's notices say beyond the words of the sale sheets. */
export const noticeTexts = textArea<typeof en>('data/chat/notices')
