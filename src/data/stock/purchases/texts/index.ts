import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Goods from suppliers: their bills and gate passes, and what came short. */
export const purchaseTexts = textArea<typeof en>('data/stock/purchases')
