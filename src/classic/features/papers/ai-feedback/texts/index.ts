/*
 * Gives the feedback sheet its texts, typed after the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const aiFeedbackTexts = textArea<typeof en>('classic/features/papers/ai-feedback')
