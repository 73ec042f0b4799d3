import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the pickers say by themselves. */
export const pickTexts = textArea<typeof en>('classic/kit/pick')
