import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What closing the sale of a day says, and closing its money doesn't. */
export const saleCloseTexts = textArea<typeof en>('features/desk/day-close/close')
