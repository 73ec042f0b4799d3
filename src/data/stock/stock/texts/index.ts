import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A shop's stock: its opening stock, the check of the stock register, items and bottle labels. */
export const stockTexts = textArea<typeof en>('data/stock/stock')
