import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Answers to the desk, and what has become of them. */
export const answerTexts = textArea<typeof en>('features/desk/corrections')
