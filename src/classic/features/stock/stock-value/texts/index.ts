import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What a shop's bottles are worth. */
export const stockValueTexts = textArea<typeof en>('classic/features/stock/stock-value')
