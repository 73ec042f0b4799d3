import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Confirming a sale sheet's date once more, on a page of its own. */
export const saleDateTexts = textArea<typeof en>('features/desk/corrections/sale-date')
