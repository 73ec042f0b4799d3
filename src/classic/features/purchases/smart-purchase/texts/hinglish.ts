/*
 * Hindi in Latin letters for reading a supplier's bill, under the same keys as the English words
 * and checked against their type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.title': 'AI se kharid darj karein',
  'purchase.short': 'Kharid',
  'purchase.foreign_liquor': 'Angrezi sharab',
  'purchase.processing_invoice': 'Bill par kaam chal raha hai…',
  'purchase.preparing_images': 'Photos taiyaar ho rahi hain…',
  'purchase.compressing_images': 'Bhejne ke liye photos taiyaar ho rahi hain…',
  'purchase.uploading_images': 'Photos bheji ja rahi hain…',
  'purchase.queued': 'Thodi der mein padha jayega…',
  'purchase.reading_bill': 'Bill padha ja raha hai…',
  'purchase.reading_gp': 'Gate pass padha ja raha hai…',
  'purchase.matching_products': 'Maal aapki suchi se milaya ja raha hai…',
  'purchase.complete': 'Poora hua',
  stop: 'Rokein',
  throwAway: 'Hata dein',
  nothingRecorded: 'Kuchh darj nahi hua. Aapki photos yahin rakhi hain.',
  unfinishedBills: 'Adhoore bill',
  beingRead: 'Padha ja raha hai',
  billNumbered: (number) => `Bill ${number}`,
  // No `plural` as in English: the count follows a colon, so 1 gives "Panne: 1" and 3 gives
  // "Panne: 3".
  pages: (n) => `Panne: ${n}`,
  // Built like `pages`, so the noun before the colon never has to agree with the number.
  rowsToCheck: (n) => `Jaanchne ki panktiyan: ${n}`,
} satisfies SameAs<typeof en>
