/*
 * Makes the handle for these texts; English lends only its type.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const shareInTexts = textArea<typeof en>('features/chat/share-in')
