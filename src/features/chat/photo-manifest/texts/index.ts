import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What every open group says of its papers: it doesn't wait for the words of the list. */
export const photoListTexts = textArea<typeof en>('features/chat/photo-manifest')
