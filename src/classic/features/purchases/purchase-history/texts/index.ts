import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What was bought before, and how one's own purchase is taken back. */
export const historyTexts = textArea<typeof en>('classic/features/purchases/purchase-history')
