/*
 * Hindi wording for the progress of reading a sale's pages and for doubts about a row, as one
 * object whose shape is checked against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pickBrand: 'ब्रांड चुनने के लिए दबाएँ',
  verifyQuantity: 'बिक्री की संख्या देख लें',
  quantityDiffers: 'बिक्री ओपनिंग−क्लोज़िंग के बराबर नहीं',
  oversold: 'स्टॉक नहीं / स्टॉक से ज़्यादा बिक्री',
  unmatched: 'ब्रांड सूची में नहीं मिला',
  unmatchedFixed: 'ब्रांड सूची में नहीं मिला (अपने आप ठीक किया)',
  unreadable: 'साफ़ नहीं पढ़ा गया',
  disagreement: 'AI को पक्का नहीं — देख लें',
  purchaseMissing: 'ख़रीद अभी दर्ज नहीं',
  doubtfulMatch: 'माल सही पहचाना या नहीं, पक्का नहीं',
  needsReview: 'देख लें',
  unread: '(नहीं पढ़ा गया — चुनने के लिए दबाएँ)',
  starting: 'शुरू हो रहा है...',
  preparing: 'फ़ोटो तैयार हो रही हैं...',
  uploading: 'फ़ोटो जा रही हैं...',
  reading: 'AI पढ़ रहा है...',
  complete: 'हो गया!',
  queued: 'थोड़ी देर में पढ़ा जाएगा',
  // The only entry that is a function, since the number goes inside the sentence: retrying(2) ends
  // in "(2)...".
  retrying: (attempt) => `नेटवर्क अटक गया — फिर कोशिश हो रही है (${attempt})...`,
  unnamed: '(बिना नाम की पंक्ति)',
} satisfies SameAs<typeof en>
