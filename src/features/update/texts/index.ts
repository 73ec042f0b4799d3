/*
 * Makes the update area's texts available, typed by the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const updateTexts = textArea<typeof en>('features/update')
