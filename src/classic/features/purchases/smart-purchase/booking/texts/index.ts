import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A booking of which nobody knows the end, and the supplier of a bill. */
export const bookingTexts = textArea<typeof en>('classic/features/purchases/smart-purchase/booking')
