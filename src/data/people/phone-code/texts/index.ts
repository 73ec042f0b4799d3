import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Codes by SMS, wherever they are asked for. Loaded with the way in. */
export const phoneCodeTexts = textArea<typeof en>('data/people/phone-code')
