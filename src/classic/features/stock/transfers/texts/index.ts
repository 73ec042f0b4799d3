import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Bottles that go from one shop to another. */
export const transferTexts = textArea<typeof en>('classic/features/stock/transfers')
