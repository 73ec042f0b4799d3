import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The little of a bill's review that speaks five languages. */
export const reviewTexts = textArea<typeof en>('classic/features/purchases/smart-purchase/review')
