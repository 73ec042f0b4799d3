import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What people call each other by their work. */
export const roleTexts = textArea<typeof en>('l10n/roles')
