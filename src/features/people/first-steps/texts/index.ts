import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A shop's first steps. */
export const firstStepTexts = textArea<typeof en>('features/people/first-steps')
