/*
 * The type-only import gives the keys without loading the English texts.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const stackTexts = textArea<typeof en>('kit/stack')
