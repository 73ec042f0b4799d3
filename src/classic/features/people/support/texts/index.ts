import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Help: live, in writing, by phone, and to read. */
export const supportTexts = textArea<typeof en>('classic/features/people/support')
