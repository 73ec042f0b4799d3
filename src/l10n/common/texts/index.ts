import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Words that every screen uses: actions, errors, sending, signing in, updates. */
export const commonTexts = textArea<typeof en>('l10n/common')
