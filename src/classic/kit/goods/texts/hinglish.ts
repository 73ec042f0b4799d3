/*
 * Hindi in Latin letters, under the same keys as the English words, whose type also gives `shop`
 * its own.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  purchase: 'Kharid',
  items: 'Maal',
  totalQty: 'Kul botalein',
  tcs: 'TCS (2%)',
  roundOff: 'Round off',
  shopNamed: (shop) => `Dukaan: ${shop}`,
  auditTrail: 'Kisne kya kiya',
  createdBy: 'Darj kiya',
  invoiceNumber: 'Bill number',
  receiptDate: 'Raseed ki taareekh',
  photoNotLoaded: 'Photo nahi khuli',
  historyNotLoaded: 'Kharid ki suchi nahi khuli',
} satisfies SameAs<typeof en>
