import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** A day's sale from photos of the register, up to its rows. */
export const smartSaleTexts = textArea<typeof en>('classic/features/sales/smart-sale')
