import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What older pages say at the rows of a sheet that must be checked. */
export const olderSheetCheckTexts = textArea<typeof en>('classic/features/sales/sheet-check')
