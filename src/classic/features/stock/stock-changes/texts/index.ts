import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Bottles that are corrected, and corrections and prices that wait for an approval. */
export const stockChangeTexts = textArea<typeof en>('classic/features/stock/stock-changes')
