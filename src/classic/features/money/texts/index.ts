import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Tips of the staff, and the headings for expenses. */
export const moneyTexts = textArea<typeof en>('classic/features/money')
