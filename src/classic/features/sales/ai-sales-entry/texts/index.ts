import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A day's sale from photos, in place of typing. */
export const aiEntryTexts = textArea<typeof en>('classic/features/sales/ai-sales-entry')
