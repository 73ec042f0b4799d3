/*
 * Makes the texts available by area; English is imported only as a type, which gives the keys.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const writingTexts = textArea<typeof en>('features/chat/chat/writing')
