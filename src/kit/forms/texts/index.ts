/*
 * Makes the shared `formTexts`, typed by the English table, under 'kit/forms'.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const formTexts = textArea<typeof en>('kit/forms')
