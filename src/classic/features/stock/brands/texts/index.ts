import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Brands that come into a shop, and are changed there. */
export const brandTexts = textArea<typeof en>('classic/features/stock/brands')
