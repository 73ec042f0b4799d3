import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the reports say: sales, sheets, registers and the finance overview. */
export const reportTexts = textArea<typeof en>('classic/features/reports')
