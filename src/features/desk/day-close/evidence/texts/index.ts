import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the panel says that leads to the proofs of a night. */
export const evidenceTexts = textArea<typeof en>('features/desk/day-close/evidence')
