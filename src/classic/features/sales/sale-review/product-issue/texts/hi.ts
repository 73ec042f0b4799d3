/*
 * The Hindi texts for the issues of one product, checked by `satisfies` against the type of the
 * English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  match: 'मेल',
  foundIssues: 'AI को ये ग़लतियाँ मिलीं:',
  allCorrect: 'सब सही है!',
  matchesReceipt: 'पर्चे से मेल बैठ गया',
  youEntered: 'आपने लिखा',
  receiptShows: 'पर्चे पर',
  critical: 'ग़लत',
  warning: 'देख लें',
  matched: 'सही',
  unknown: 'पता नहीं',
  wrongQuantity: 'संख्या ग़लत',
  wrongPrice: 'दाम ग़लत',
  notFound: 'मेल नहीं बैठा',
  extraItem: 'पर्चे पर नहीं',
  // issueWords passes the entered value first, then the one read: 4 and 6 say that you wrote 4 but
  // the receipt has 6.
  quantityDiffers: (entered, read) => `संख्या मेल नहीं खाती - आपने ${entered} लिखा, पर पर्चे पर ${read} है`,
  quantityHint: 'पर्चा देखकर सही संख्या लिखें',
  priceDiffers: 'दाम में फ़र्क़ है - देख लें कि सही रेट लगा है या नहीं',
  priceHint: 'रेट लिस्ट या पर्चे से मिला लें',
  someIssue: 'यहाँ कुछ ग़लत लिखा है',
} satisfies SameAs<typeof en>
