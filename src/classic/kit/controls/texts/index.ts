import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What buttons and fields say by themselves. */
export const controlTexts = textArea<typeof en>('classic/kit/controls')
