import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Letting a computer in, and throwing it out. */
export const linkTexts = textArea<typeof en>('features/people/linked-desktops')
