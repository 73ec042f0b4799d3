/*
 * Holds the Hindi words for sale sheets and day totals, checked against the English object, which
 * also gives the untyped parameters their types.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayTotal: 'दिन का जोड़',
  category: (name, amount, bottles) => `${name} ${amount} (${bottles})`,
  beerGoods: 'बीयर',
  englishGoods: 'अंग्रेज़ी',
  countryGoods: 'देशी',
  otherGoods: 'दूसरा माल',
  saleSheets: (count) => plural(count, `${count} पर्चे`, '1 पर्चा', '0 पर्चे'),
  // The noun stands before की and so needs other forms than in `saleSheets`: one sheet is पर्चे
  // here, and पर्चा there.
  awaitingApproval: (count, amount) => `${plural(count, `${count} पर्चों`, '1 पर्चे', 'पर्चों')} की मंज़ूरी बाक़ी · ${amount}`,
  total: 'कुल',
  upi: 'UPI',
  paymentUnsaid: 'पैसे कैसे मिले, यह नहीं लिखा है',
  sale: 'बिक्री',
  cardSale: (amount: string) => `कार्ड ${amount}`,
  creditSale: (amount: string) => `उधार बिक्री ${amount}`,
  approvedSheet: 'मंज़ूर',
  pendingSheet: 'मंज़ूरी बाक़ी',
  rejectedSheet: 'वापस भेजा',
  draftSheet: 'अधूरा',
  sheets: 'पर्चे',
  saleSheet: 'पर्चा',
  bottles: 'बोतलें',
} satisfies SameAs<typeof en>
