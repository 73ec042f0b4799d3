import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The rows of a read register, before they are sent. */
export const registerTexts = textArea<typeof en>('classic/kit/register')
