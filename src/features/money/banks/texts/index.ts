/*
 * Binds the bank screens' texts, typed after the English ones, to their path.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const bankScreenTexts = textArea<typeof en>('features/money/banks')
