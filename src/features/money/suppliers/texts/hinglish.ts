/*
 * Hindi texts of the supplier screens in Latin letters, checked by the compiler against the type
 * of the English ones, as `satisfies` demands.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  supplier: 'Supplier',
  inactive: 'Maal nahi lete',
  supplierNotFound: 'Yeh supplier nahi mila',
  enterName: 'Naam likhein',
  amount: 'Rakam',
  validAmount: 'Sahi rakam likhein, jaise 1250 ya 1250.50',
  paidBy: 'Kaise diya',
  creditCard: 'Credit card',
  note: 'Khaas baat',
  lookingForLast: 'Dekh rahe hain ki aapka pichhla bhugtaan pahuncha ya nahi…',
} satisfies SameAs<typeof en>
