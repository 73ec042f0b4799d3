import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The photo that proves a figure of the day. The figures have their names in the notices. */
export const daySourceTexts = textArea<typeof en>('data/desk/corrections/daySource')
