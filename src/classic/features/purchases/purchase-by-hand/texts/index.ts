import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A delivery that is counted down the list of products, and its summary. */
export const countTexts = textArea<typeof en>('classic/features/purchases/purchase-by-hand')
