import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What is wrong with a photo, and how the next one gets better. */
export const photoQualityTexts = textArea<typeof en>('classic/features/papers/photo-quality')
