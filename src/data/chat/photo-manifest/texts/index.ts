import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The papers of a shop, and how far each has come. */
export const photoManifestTexts = textArea<typeof en>('data/chat/photo-manifest')
