/*
 * Holds the Kannada words for sale sheets and day totals, checked against the English object for
 * the same keys and fitting parameters.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayTotal: 'ದಿನದ ಮೊತ್ತ',
  // The amount comes as finished text and is put in unchanged, while the bottles are a bare
  // number: '500' and 12 end the line as "500 (12)".
  category: (name, amount, bottles) => `${name} ${amount} (${bottles})`,
  beerGoods: 'ಬಿಯರ್',
  englishGoods: 'IMFL',
  countryGoods: 'ದೇಶಿ ಮದ್ಯ',
  otherGoods: 'ಇತರೆ',
  saleSheets: (count) => plural(count, `${count} ಮಾರಾಟ ಚೀಟಿಗಳು`, '1 ಮಾರಾಟ ಚೀಟಿ', '0 ಮಾರಾಟ ಚೀಟಿಗಳು'),
  awaitingApproval: (count, amount) =>
    `${plural(count, `${count} ಮಾರಾಟ ಚೀಟಿಗಳು`, '1 ಮಾರಾಟ ಚೀಟಿ', 'ಮಾರಾಟ ಚೀಟಿಗಳು')} ಒಪ್ಪಿಗೆಗೆ ಬಾಕಿ · ${amount}`,
  total: 'ಒಟ್ಟು',
  upi: 'UPI',
  paymentUnsaid: 'ಹಣ ಹೇಗೆ ಬಂತು ಎಂದು ಬರೆದಿಲ್ಲ',
  sale: 'ಮಾರಾಟ',
  cardSale: (amount: string) => `ಕಾರ್ಡ್ ${amount}`,
  creditSale: (amount: string) => `ಸಾಲವಾಗಿ ಮಾರಿದ್ದು ${amount}`,
  approvedSheet: 'ಒಪ್ಪಿಗೆಯಾಗಿದೆ',
  pendingSheet: 'ಒಪ್ಪಿಗೆ ಬಾಕಿ',
  rejectedSheet: 'ಹಿಂದಕ್ಕೆ ಕಳುಹಿಸಿದ್ದು',
  draftSheet: 'ಅಪೂರ್ಣ',
  sheets: 'ಮಾರಾಟ ಚೀಟಿಗಳು',
  saleSheet: 'ಮಾರಾಟ ಚೀಟಿ',
  bottles: 'ಬಾಟಲಿಗಳು',
} satisfies SameAs<typeof en>
