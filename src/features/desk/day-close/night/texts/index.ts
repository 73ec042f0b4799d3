import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The form in which a shop writes down its night. */
export const nightTexts = textArea<typeof en>('features/desk/day-close/night')
