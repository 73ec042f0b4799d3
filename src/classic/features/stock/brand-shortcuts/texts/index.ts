import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How the shops' registers shorten names. */
export const shortcutTexts = textArea<typeof en>('classic/features/stock/brand-shortcuts')
