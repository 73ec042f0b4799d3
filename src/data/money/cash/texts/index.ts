import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Cash: counting it, asking for it and handing it over, taking it to the bank, and the nightly cash slip. */
export const cashTexts = textArea<typeof en>('data/money/cash')
