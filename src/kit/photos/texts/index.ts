import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Taking, cropping and looking at photos. */
export const photoTexts = textArea<typeof en>('kit/photos')
