import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What looks odd in a shop's cash, stock and sales. */
export const theftTexts = textArea<typeof en>('classic/features/stock/theft')
