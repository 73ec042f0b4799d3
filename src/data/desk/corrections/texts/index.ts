import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Questions of the desk about a recorded day, the answers to them, and closing a day step by step. */
export const correctionTexts = textArea<typeof en>('data/desk/corrections')
