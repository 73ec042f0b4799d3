import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A read bill on its way into the books, and what the server asks before. */
export const bookingTexts = textArea<typeof en>('classic/features/purchases/smart-purchase/booking')
