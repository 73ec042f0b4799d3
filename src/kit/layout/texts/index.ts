/*
 * Ties the area's name to the type of its English texts.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const layoutTexts = textArea<typeof en>('kit/layout')
