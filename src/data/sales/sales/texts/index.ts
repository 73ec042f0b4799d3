import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Sales figures: totals of a day or period, their sheets and items, and the older ways to enter a sale. */
export const salesTexts = textArea<typeof en>('data/sales/sales')
