import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the lines of a sale are called where they lack something, and where they were read. */
export const drilldownTexts = textArea<typeof en>('features/sales/sales-drilldown')
