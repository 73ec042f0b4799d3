import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the built-in headings for expenses are called. They are kept and sent in English. */
export const headingTexts = textArea<typeof en>('data/money/expenses/headings')
