import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Purchases that wait for somebody's approval. */
export const approvalTexts = textArea<typeof en>('classic/features/purchases/stock-purchases')
