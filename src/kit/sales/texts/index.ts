import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the cards of sheets and days say. */
export const saleCardTexts = textArea<typeof en>('kit/sales')
