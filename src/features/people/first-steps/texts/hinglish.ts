/*
 * Hindi wording in Latin letters for a shop's first steps, held to the English table's type.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  gettingStarted: 'Shuruaat ki suchi',
  firstSale: 'Pehli bikri',
  firstSaleExplained: 'Pehla parcha manzoor hote hi nishaan lagega',
  withParkhi: 'Hamari team jaanch rahi hai',
  addBankAccount: 'Bank khaata jodein',
  addYourTeam: 'Apni team jodein',
  // The order is many, one, none: with done 0 the last form is meant, which names only the total.
  doneOf: (done, total) =>
    plural(
      done,
      `${total} mein se ${done} kaam ho gaye`,
      `${total} mein se 1 kaam ho gaya`,
      `${total} mein se koi kaam nahi hua`,
    ),
  setUpOpeningStock: 'Shuruaati stock darj karein',
} satisfies SameAs<typeof en>
