/*
 * Hindi texts of the supplier screens. `satisfies` has the compiler check them against the English
 * ones without widening their own type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  supplier: 'सप्लायर',
  inactive: 'माल नहीं लेते',
  supplierNotFound: 'यह सप्लायर नहीं मिला',
  enterName: 'नाम लिखें',
  amount: 'रकम',
  validAmount: 'सही रकम लिखें, जैसे 1250 या 1250.50',
  paidBy: 'कैसे दिया',
  creditCard: 'क्रेडिट कार्ड',
  note: 'ख़ास बात',
  lookingForLast: 'देख रहे हैं कि आपका पिछला भुगतान पहुँचा या नहीं…',
} satisfies SameAs<typeof en>
