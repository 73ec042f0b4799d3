import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A supplier's bill that is typed line by line. */
export const slipTexts = textArea<typeof en>('classic/features/purchases/slip-entry')
