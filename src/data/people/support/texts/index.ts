import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What happens in a session with the support. */
export const sessionTexts = textArea<typeof en>('data/people/support')
