import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A day's sale that is typed bottle by bottle. */
export const saleEntryTexts = textArea<typeof en>('classic/features/sales/sales-entry')
