import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The quick choices above older lists. */
export const dateControlTexts = textArea<typeof en>('kit/dates')
