/*
 * Makes the settings texts available under one name, typed by the English ones.
 */
import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

export const settingTexts = textArea<typeof en>('features/people/settings')
