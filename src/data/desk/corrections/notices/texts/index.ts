import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the desk asks in the chat. */
export const correctionNoticeTexts = textArea<typeof en>('data/desk/corrections/notices')
