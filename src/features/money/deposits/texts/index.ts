/*
 * Names the deposit texts by path, typed after the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const depositTexts = textArea<typeof en>('features/money/deposits')
