/*
 * Telugu wording for a shop's first steps, held to the English table's type.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  gettingStarted: 'ప్రారంభ జాబితా',
  firstSale: 'మొదటి అమ్మకం',
  firstSaleExplained: 'మొదటి సేల్ షీట్ ఆమోదం పొందగానే టిక్ పడుతుంది',
  withParkhi: 'మా బృందం తనిఖీ చేస్తోంది',
  addBankAccount: 'బ్యాంక్ ఖాతా చేర్చండి',
  addYourTeam: 'మీ బృందాన్ని చేర్చండి',
  // The many form comes first, then those for one and none; swapping them would still compile,
  // since all are strings.
  doneOf: (done, total) => plural(done, `${total}లో ${done} పనులు అయ్యాయి`, `${total}లో 1 పని అయింది`, `${total}లో ఏ పనీ కాలేదు`),
  setUpOpeningStock: 'ఓపెనింగ్ స్టాక్ నమోదు చేయండి',
} satisfies SameAs<typeof en>
