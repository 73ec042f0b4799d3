import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Chats and groups: lists, members, group descriptions, messages and their way to the server. */
export const chatTexts = textArea<typeof en>('data/chat/chat')
