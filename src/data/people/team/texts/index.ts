import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The people of a company: roles, adding and changing them, and what each may see. */
export const teamTexts = textArea<typeof en>('data/people/team')
