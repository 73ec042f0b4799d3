import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The ranges by which bottles are grouped: keepers of shops call them by these names. */
export const sizeRangeTexts = textArea<typeof en>('l10n/sizes')
