import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The shop's products, their prices and labels. */
export const inventoryTexts = textArea<typeof en>('classic/features/stock/inventory')
