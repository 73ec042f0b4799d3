import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Godowns and suppliers: their details, what is due to them, and paying them exactly once. */
export const supplierTexts = textArea<typeof en>('data/money/suppliers')
