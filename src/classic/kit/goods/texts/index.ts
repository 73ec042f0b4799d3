import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What every page says of a purchase that is recorded. */
export const boughtTexts = textArea<typeof en>('classic/kit/goods')
