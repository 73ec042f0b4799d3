/*
 * English words for the rows of a sale sheet under check. The keys and signatures here are the
 * shape each other language is held to.
 */
import { plural } from '#l10n/texts.ts'

export default {
  count: 'Count',
  correctAsItIs: 'Correct as it is',
  valueIsCorrect: (value: number) => `${value} is correct`,
  makeItValue: (value: string) => `Make it ${value}`,
  stockAndSold: (stock: string, sold: string) => `stock ${stock} · sold ${sold}`,
  approve: 'Approve',
  sendBack: 'Send back',
  // The form for many comes before the form for one: 3 rows read "Check 3 yellow rows first".
  yellowRowsFirst: (rows: number) => plural(rows, `Check ${rows} yellow rows first`, 'Check 1 yellow row first'),
  alreadyApproved: "Already approved; changes now go through the owner's correction",
}
