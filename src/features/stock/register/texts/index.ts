import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The pages of a shop's stock register, on their way to the desk. */
export const registerTexts = textArea<typeof en>('features/stock/register')
