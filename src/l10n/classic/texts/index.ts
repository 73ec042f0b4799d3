import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Words that several older pages share. */
export const olderTexts = textArea<typeof en>('l10n/classic')
