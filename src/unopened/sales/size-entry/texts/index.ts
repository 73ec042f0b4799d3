import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A day's sale that is typed size by size. */
export const sizeEntryTexts = textArea<typeof en>('unopened/sales/size-entry')
