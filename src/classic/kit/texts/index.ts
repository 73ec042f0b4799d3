import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the older pieces say by themselves. */
export const kitTexts = textArea<typeof en>('classic/kit')
