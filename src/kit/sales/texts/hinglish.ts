/*
 * Holds the Hindi words in Latin letters, checked against the English object, so a key added there
 * is needed here too.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayTotal: 'Din ka jod',
  category: (name, amount, bottles) => `${name} ${amount} (${bottles})`,
  beerGoods: 'Beer',
  englishGoods: 'Angrezi',
  countryGoods: 'Desi',
  otherGoods: 'Doosra maal',
  saleSheets: (count) => plural(count, `${count} parche`, '1 parcha', '0 parche'),
  // Before "ki" the noun changes, so the forms of `saleSheets` can't be reused: "3 parche" there,
  // but "3 parchon ki manzoori baaki" here.
  awaitingApproval: (count, amount) =>
    `${plural(count, `${count} parchon`, '1 parche', 'Parchon')} ki manzoori baaki · ${amount}`,
  total: 'Kul',
  upi: 'UPI',
  paymentUnsaid: 'Paise kaise mile, yeh nahi likha hai',
  sale: 'Bikri',
  cardSale: (amount: string) => `Card ${amount}`,
  creditSale: (amount: string) => `Udhaar bikri ${amount}`,
  approvedSheet: 'Manzoor',
  pendingSheet: 'Manzoori baaki',
  rejectedSheet: 'Wapas bheja',
  draftSheet: 'Adhoora',
  sheets: 'Parche',
  saleSheet: 'Parcha',
  bottles: 'Botalein',
} satisfies SameAs<typeof en>
