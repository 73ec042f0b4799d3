import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The usual categories of a shop's goods. */
export const goodsKindTexts = textArea<typeof en>('l10n/goods')
