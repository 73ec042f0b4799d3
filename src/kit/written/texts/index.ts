import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Whether the books have an entry already. */
export const writtenTexts = textArea<typeof en>('kit/written')
