import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How a shelf stands of which nobody knows whether its correction has arrived. */
export const adjustmentTexts = textArea<typeof en>('data/stock/stock-changes')
