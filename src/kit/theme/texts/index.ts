/*
 * Names the area of the status texts; `en.ts` lends only its type.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const statusTexts = textArea<typeof en>('kit/theme')
