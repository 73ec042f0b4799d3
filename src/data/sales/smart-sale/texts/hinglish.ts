/*
 * Hindi in Latin letters, for the same progress steps and row doubts; the English texts serve only
 * as a type here, so importing them adds nothing at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The keys are what code looks up, as shownName does with unread and unnamed, so only the wording
 * may change.
 */
export default {
  pickBrand: 'Brand chunne ke liye dabaayein',
  verifyQuantity: 'Bikri ki sankhya dekh lein',
  quantityDiffers: 'Bikri Opening−Closing ke barabar nahi',
  oversold: 'Stock nahi / stock se zyada bikri',
  unmatched: 'Brand suchi mein nahi mila',
  unmatchedFixed: 'Brand suchi mein nahi mila (apne aap theek kiya)',
  unreadable: 'Saaf nahi padha gaya',
  disagreement: 'AI ko pakka nahi — dekh lein',
  purchaseMissing: 'Kharid abhi darj nahi',
  doubtfulMatch: 'Maal sahi pehchaana ya nahi, pakka nahi',
  needsReview: 'Dekh lein',
  unread: '(nahi padha gaya — chunne ke liye dabaayein)',
  starting: 'Shuru ho raha hai...',
  preparing: 'Photos taiyaar ho rahi hain...',
  uploading: 'Photos ja rahi hain...',
  reading: 'AI padh raha hai...',
  complete: 'Ho gaya!',
  queued: 'Thodi der mein padha jaayega',
  retrying: (attempt) => `Network atak gaya — phir koshish ho rahi hai (${attempt})...`,
  unnamed: '(bina naam ki pankti)',
} satisfies SameAs<typeof en>
