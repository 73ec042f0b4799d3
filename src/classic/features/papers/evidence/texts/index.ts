import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A shop's sealed papers for an inspector. */
export const evidenceTexts = textArea<typeof en>('classic/features/papers/evidence')
