import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Days, weekdays, months, and the choice of a day or a period. */
export const dateTexts = textArea<typeof en>('l10n/dates')
