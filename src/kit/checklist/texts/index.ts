/*
 * Ties the area `kit/checklist` to the English texts by type only.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const checklistTexts = textArea<typeof en>('kit/checklist')
