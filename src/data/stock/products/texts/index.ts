import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What is said of a bottle's labels. */
export const olderProductTexts = textArea<typeof en>('data/stock/products')
