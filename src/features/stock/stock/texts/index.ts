import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What only the workspace Stock says. */
export const stockTabTexts = textArea<typeof en>('features/stock/stock')
