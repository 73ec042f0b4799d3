/*
 * Ties the pen's text folder to the keys of the English texts.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const penTexts = textArea<typeof en>('features/papers/pen')
