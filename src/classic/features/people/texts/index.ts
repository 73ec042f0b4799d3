import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Shops, staff, one's phones and password. */
export const peopleTexts = textArea<typeof en>('classic/features/people')
