/*
 * Only the type of the English texts is imported, not the texts.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const supplierScreenTexts = textArea<typeof en>('features/money/suppliers')
