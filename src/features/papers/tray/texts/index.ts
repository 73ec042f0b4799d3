import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Photographed pages, before they go into a group. */
export const trayTexts = textArea<typeof en>('features/papers/tray')
