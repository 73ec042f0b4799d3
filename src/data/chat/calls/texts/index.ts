import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Voice and video calls between team members, and their history. */
export const callTexts = textArea<typeof en>('data/chat/calls')
