import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Approving a sale sheet after a look at its rows. */
export const sheetCheckTexts = textArea<typeof en>('features/sales/sheet-check')
