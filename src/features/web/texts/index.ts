/*
 * Makes the web screens' texts available, typed by the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const webTexts = textArea<typeof en>('features/web')
