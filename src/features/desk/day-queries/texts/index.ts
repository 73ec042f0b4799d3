/*
 * Gives these screens their texts, typed after the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const dayQueriesTexts = textArea<typeof en>('features/desk/day-queries')
