/*
 * Holds the Hindi wording for entering a sale, checked against the English keys.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addProduct: 'कम से कम एक माल जोड़ें',
  spent: (entries) => `ख़र्चे: ${entries}`,
  remarkForExpense: 'ख़र्च लिखा है, तो ख़ास बात में बताएँ कि किस काम का है',
  enterPayment: 'कितने पैसे मिले, लिखें',
  cannotUpdate: 'यह पर्चा नहीं बदला जा सकता। इसे बंद करके फिर खोलें।',
  saleDidNotOpen: 'बदलने के लिए पर्चा नहीं खुला',
  productsRestored: (products, total, age) => `अधूरी बिक्री फिर खुल गई (${age}): ${products} माल, ${total}`,
  draftRestored: (age) => `अधूरी बिक्री फिर खुल गई (${age})`,
  justNow: 'अभी की',
  minutesAgo: (n) => `${n} मिनट पहले की`,
  // Only hours need two forms: घंटे becomes घंटा for one, while मिनट and दिन stay as they are.
  hoursAgo: (n) => plural(n, `${n} घंटे पहले की`, '1 घंटा पहले की'),
  daysAgo: (n) => `${n} दिन पहले की`,
} satisfies SameAs<typeof en>
