/*
 * Gives the Hindi wording of the desk's notices: plain strings where nothing varies, and functions
 * where an amount, a date or a name has to stand inside the sentence. The English texts are
 * imported as a type only, so they serve the compiler as a pattern and load nothing at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  readingSaleSheet: 'पर्चा पढ़ा जा रहा है…',
  saleSheetApproved: (amount) => `पर्चा मंज़ूर · ${amount}`,
  pageNumber: (page) => `पन्ना ${page}`,
  rowsWithinSentence: (from, to) => `पंक्ति ${from}–${to}`,
  cashMismatch: 'नकद और UPI का जोड़ दिन की बिक्री से नहीं मिलता।',
  cashHoldersUnclear: 'नकद किसके पास है, साफ़ नहीं।',
  rowsNotRecorded: 'इस पन्ने की कुछ पंक्तियाँ दर्ज नहीं हुईं।',
  dateUnread: (found) => `पन्ने की तारीख़ नहीं पढ़ी गई: «${found}»`,
  dayClosed: (date) => `${date} का दिन बंद हो चुका है`,
  dayRecorded: (date) => `${date} की बिक्री पहले से दर्ज है`,
  otherShop: (found, group) => `पन्ने पर दुकान «${found}» है, पर यह «${group}» का ग्रुप है`,
  // The sender is told to choose this option and send the same page again, so it has to be the
  // wording he sees.
  readAsOtherKind: (option) => `यह पन्ना दूसरे वर्ग में पढ़ा गया — «${option}» चुनकर यही पन्ना दोबारा भेजें`,
  fieldsUnread: (row, fields) => `${row}: साफ़ नहीं पढ़ा गया — ${fields}`,
  rateNotListed: (row) => `${row}: इस माल का रेट हमारी सूची में नहीं है`,
  notRecordedMistakes: 'पर्चा दर्ज नहीं हुआ, इसमें ये ग़लतियाँ हैं:',
  notBeer: 'बीयर के अलावा',
  receipt: 'रिसीट',
  total: 'टोटल',
  sale: 'सेल',
  rate: 'रेट',
  amount: 'अमाउंट',
  closing: 'क्लोज़िंग',
} satisfies SameAs<typeof en>
