import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the desk asks about the pages of a stock register. */
export const stockQuestionTexts = textArea<typeof en>('data/stock/stock/questions')
