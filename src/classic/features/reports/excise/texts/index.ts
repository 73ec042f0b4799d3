import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the excise pages say. */
export const excisePageTexts = textArea<typeof en>('classic/features/reports/excise')
