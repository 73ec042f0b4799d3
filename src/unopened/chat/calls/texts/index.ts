import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The older screens of calls. */
export const olderCallTexts = textArea<typeof en>('unopened/chat/calls')
