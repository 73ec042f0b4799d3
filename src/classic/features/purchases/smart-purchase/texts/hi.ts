/*
 * Hindi words for reading a supplier's bill, checked by `satisfies` against a type made from the
 * English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.title': 'AI से ख़रीद दर्ज करें',
  'purchase.short': 'ख़रीद',
  'purchase.foreign_liquor': 'अंग्रेज़ी शराब',
  'purchase.processing_invoice': 'बिल पर काम चल रहा है…',
  'purchase.preparing_images': 'फ़ोटो तैयार हो रही हैं…',
  'purchase.compressing_images': 'भेजने के लिए फ़ोटो तैयार हो रही हैं…',
  'purchase.uploading_images': 'फ़ोटो भेजी जा रही हैं…',
  'purchase.queued': 'थोड़ी देर में पढ़ा जाएगा…',
  'purchase.reading_bill': 'बिल पढ़ा जा रहा है…',
  'purchase.reading_gp': 'गेट पास पढ़ा जा रहा है…',
  'purchase.matching_products': 'माल आपकी सूची से मिलाया जा रहा है…',
  'purchase.complete': 'पूरा हुआ',
  stop: 'रोकें',
  throwAway: 'हटा दें',
  nothingRecorded: 'कुछ दर्ज नहीं हुआ। आपकी फ़ोटो यहीं रखी हैं।',
  unfinishedBills: 'अधूरे बिल',
  beingRead: 'पढ़ा जा रहा है',
  // The parameter takes its type from the one after `satisfies`, so none is written here.
  billNumbered: (number) => `बिल ${number}`,
  // With the number after a colon the wording stays the same for 1 and for 5.
  pages: (n) => `पन्ने: ${n}`,
  rowsToCheck: (n) => `जाँचने की पंक्तियाँ: ${n}`,
} satisfies SameAs<typeof en>
