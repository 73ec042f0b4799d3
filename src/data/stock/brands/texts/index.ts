import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Why a brand can't be added or changed. */
export const olderBrandTexts = textArea<typeof en>('data/stock/brands')
