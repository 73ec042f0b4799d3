import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Whether this phone gets notifications. */
export const notificationTexts = textArea<typeof en>('features/chat/notifications')
