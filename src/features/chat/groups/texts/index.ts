/*
 * Types the group texts by their English words, imported as a type only.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const groupTexts = textArea<typeof en>('features/chat/groups')
