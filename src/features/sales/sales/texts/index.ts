import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A shop's sale sheets in its group. */
export const groupSheetTexts = textArea<typeof en>('features/sales/sales')
