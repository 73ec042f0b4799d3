import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Counting the notes of a shop. */
export const countTexts = textArea<typeof en>('features/money/cash-count')
