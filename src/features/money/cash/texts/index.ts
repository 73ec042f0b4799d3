import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Asking colleagues for cash, and handing it over. */
export const handoverTexts = textArea<typeof en>('features/money/cash')
