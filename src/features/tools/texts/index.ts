/*
 * Names the tools texts as one area, typed after the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const toolTexts = textArea<typeof en>('features/tools')
