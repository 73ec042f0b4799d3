import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Where an entry of a delivery begins. */
export const purchaseSetupTexts = textArea<typeof en>('classic/features/purchases/purchase-setup')
