import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A read bill while it is checked row by row. */
export const reviewTexts = textArea<typeof en>('classic/features/purchases/smart-purchase/review')
