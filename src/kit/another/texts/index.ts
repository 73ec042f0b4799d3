import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Whether somebody enters the same money or goods as a colleague. */
export const anotherTexts = textArea<typeof en>('kit/another')
