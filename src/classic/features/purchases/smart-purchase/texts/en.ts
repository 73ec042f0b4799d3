/*
 * English words for reading a supplier's bill, from preparing its photos to the finished match;
 * the other languages are typed by this object.
 */
import { plural } from '#l10n/texts.ts'

export default {
  'purchase.title': 'AI Purchase Entry',
  'purchase.short': 'Purchase',
  'purchase.foreign_liquor': 'Foreign Liquor',
  'purchase.processing_invoice': 'Processing invoice…',
  'purchase.preparing_images': 'Preparing images…',
  'purchase.compressing_images': 'Preparing images for upload…',
  'purchase.uploading_images': 'Uploading images…',
  'purchase.queued': 'Queued — waiting to read…',
  'purchase.reading_bill': 'Reading bill…',
  'purchase.reading_gp': 'Reading gate pass…',
  'purchase.matching_products': 'Matching products to your catalogue…',
  'purchase.complete': 'Complete',
  stop: 'Stop',
  throwAway: 'Throw away',
  nothingRecorded: 'Nothing has been recorded. Your photos are still here.',
  unfinishedBills: 'Unfinished bills',
  beingRead: 'Being read',
  billNumbered: (number: string) => `Bill ${number}`,
  // The form for many comes first, that for one last: 3 gives "3 pages", 1 gives "1 page".
  pages: (n: number) => plural(n, `${n} pages`, '1 page'),
  // Only the counted part varies, so "to check" follows both.
  rowsToCheck: (n: number) => `${plural(n, `${n} rows`, '1 row')} to check`,
}
