import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What taking an approved sale back says. */
export const revertTexts = textArea<typeof en>('classic/features/reports/sales-history/revert')
