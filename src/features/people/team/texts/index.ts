/*
 * Gives screens one handle to the team texts, typed by English.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const teamScreenTexts = textArea<typeof en>('features/people/team')
