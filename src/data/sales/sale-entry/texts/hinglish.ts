/*
 * Holds the Hindi wording in Latin letters, checked against the English keys.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addProduct: 'Kam se kam ek maal jodein',
  spent: (entries) => `Kharche: ${entries}`,
  remarkForExpense: 'Kharch likha hai, to khaas baat mein bataayein ki kis kaam ka hai',
  enterPayment: 'Kitne paise mile, likhein',
  cannotUpdate: 'Yeh parcha nahi badla ja sakta. Ise band karke phir kholein.',
  saleDidNotOpen: 'Badalne ke liye parcha nahi khula',
  productsRestored: (products, total, age) => `Adhoori bikri phir khul gayi (${age}): ${products} maal, ${total}`,
  draftRestored: (age) => `Adhoori bikri phir khul gayi (${age})`,
  justNow: 'abhi ki',
  minutesAgo: (n) => `${n} minute pehle ki`,
  // Only hours need two forms: "ghante" becomes "ghanta" for one, while "minute" and "din" stay as
  // they are.
  hoursAgo: (n) => plural(n, `${n} ghante pehle ki`, '1 ghanta pehle ki'),
  daysAgo: (n) => `${n} din pehle ki`,
} satisfies SameAs<typeof en>
