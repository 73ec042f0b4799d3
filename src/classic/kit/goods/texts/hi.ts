/*
 * The same words in Hindi, checked against the type of the English ones. The total quantity is
 * worded as a count of bottles.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  purchase: 'ख़रीद',
  items: 'माल',
  totalQty: 'कुल बोतलें',
  tcs: 'TCS (2%)',
  roundOff: 'राउंड ऑफ़',
  shopNamed: (shop) => `दुकान: ${shop}`,
  auditTrail: 'किसने क्या किया',
  createdBy: 'दर्ज किया',
  invoiceNumber: 'बिल नंबर',
  receiptDate: 'रसीद की तारीख़',
  photoNotLoaded: 'फ़ोटो नहीं खुली',
  historyNotLoaded: 'ख़रीद की सूची नहीं खुली',
} satisfies SameAs<typeof en>
