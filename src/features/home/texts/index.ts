import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The home: its workspaces, the list of chats, and what waits above it. */
export const homeTexts = textArea<typeof en>('features/home')
