import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the desk asks about the work, and marking it as resolved. */
export const opsTexts = textArea<typeof en>('features/desk/corrections/ops')
