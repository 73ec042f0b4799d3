import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A shop's cash and bottles, counted and held against its books. */
export const auditTexts = textArea<typeof en>('classic/features/stock/audits')
