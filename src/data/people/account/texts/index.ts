/*
 * Gives the account texts, typed by the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const accountTexts = textArea<typeof en>('data/people/account')
