import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What several screens behind the sign-in say, and none before it. */
export const workTexts = textArea<typeof en>('l10n/work')
