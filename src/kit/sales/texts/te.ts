/*
 * Holds the Telugu words for sale sheets and day totals, checked against the English object for
 * the same keys and fitting parameters.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayTotal: 'రోజు మొత్తం',
  category: (name, amount, bottles) => `${name} ${amount} (${bottles})`,
  beerGoods: 'బీర్',
  englishGoods: 'IMFL',
  countryGoods: 'దేశీ మద్యం',
  otherGoods: 'మిగతావి',
  // The escape is a zero-width non-joiner: without it the last consonant of the loanword would
  // join with the plural ending. Written as an escape, it can be seen here.
  saleSheets: (count) => plural(count, `${count} సేల్ షీట్\u200cలు`, '1 సేల్ షీట్', '0 సేల్ షీట్\u200cలు'),
  awaitingApproval: (count, amount) =>
    `${plural(count, `${count} సేల్ షీట్\u200cలు`, '1 సేల్ షీట్', 'సేల్ షీట్\u200cలు')} ఆమోదం పెండింగ్ · ${amount}`,
  total: 'మొత్తం',
  upi: 'UPI',
  paymentUnsaid: 'డబ్బు ఎలా వచ్చిందో రాయలేదు',
  sale: 'అమ్మకం',
  cardSale: (amount: string) => `కార్డ్ ${amount}`,
  creditSale: (amount) => `అప్పుగా అమ్మింది ${amount}`,
  approvedSheet: 'ఆమోదించారు',
  pendingSheet: 'ఆమోదం పెండింగ్',
  rejectedSheet: 'వెనక్కి పంపారు',
  draftSheet: 'అసంపూర్తి',
  sheets: 'షీట్\u200cలు',
  saleSheet: 'సేల్ షీట్',
  bottles: 'బాటిళ్లు',
} satisfies SameAs<typeof en>
