import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The last look at photos and papers before they go into a chat. */
export const previewTexts = textArea<typeof en>('features/papers/media-preview')
