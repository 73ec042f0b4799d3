import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What can be done in a message of the chat. */
export const cardTexts = textArea<typeof en>('kit/chat/cards')
