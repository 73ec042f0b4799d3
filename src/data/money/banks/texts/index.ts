import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Bank accounts, what goes in and out of them, and deposits on their way to approval. */
export const bankTexts = textArea<typeof en>('data/money/banks')
