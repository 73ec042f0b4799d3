import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Choosing a shop, and opening a new one. */
export const shopTexts = textArea<typeof en>('data/people/shops')
