import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What goes wrong while a supplier's bill is read and booked, and what a row of it says of itself. */
export const billReadingTexts = textArea<typeof en>('data/stock/smart-purchase')
