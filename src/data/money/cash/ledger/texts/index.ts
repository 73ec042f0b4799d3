import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Who holds cash, and what has moved it. */
export const ledgerTexts = textArea<typeof en>('data/money/cash/ledger')
