import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A sale from the photo of one receipt. */
export const quickSaleTexts = textArea<typeof en>('classic/features/sales/quick-sale')
