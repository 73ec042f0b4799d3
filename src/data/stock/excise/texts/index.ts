import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How a licence stands. */
export const exciseTexts = textArea<typeof en>('data/stock/excise')
