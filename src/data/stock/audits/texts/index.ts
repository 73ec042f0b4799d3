import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** When an audit is due, and why one can't go on. */
export const olderAuditTexts = textArea<typeof en>('data/stock/audits')
