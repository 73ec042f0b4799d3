import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** The suppliers as the older pages show them. */
export const vendorTexts = textArea<typeof en>('unopened/purchases/vendors')
