import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A group's screen. */
export const groupTexts = textArea<typeof en>('features/chat/chat')
