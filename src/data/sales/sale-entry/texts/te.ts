/*
 * Holds the Telugu wording for entering a sale, checked against the English keys.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addProduct: 'కనీసం ఒక సరుకు చేర్చండి',
  spent: (entries) => `ఖర్చులు: ${entries}`,
  remarkForExpense: 'ఖర్చు రాశారు, అది దేనికో గమనికలో రాయండి',
  enterPayment: 'ఎంత డబ్బు వచ్చిందో రాయండి',
  cannotUpdate: 'ఈ సేల్ షీట్ మార్చలేం. మూసేసి మళ్ళీ తెరవండి.',
  saleDidNotOpen: 'మార్చడానికి సేల్ షీట్ తెరుచుకోలేదు',
  // The goods are counted in two forms as well: 1 gives సరుకు, 3 gives సరుకులు. The age stands in
  // brackets, as finished text.
  productsRestored: (products, total, age) =>
    `సగంలో ఆపిన అమ్మకం మళ్ళీ తెరుచుకుంది (${age}): ${plural(products, `${products} సరుకులు`, '1 సరుకు')}, ${total}`,
  draftRestored: (age) => `సగంలో ఆపిన అమ్మకం మళ్ళీ తెరుచుకుంది (${age})`,
  justNow: 'ఇప్పుడే',
  minutesAgo: (n) => plural(n, `${n} నిమిషాల క్రితం`, '1 నిమిషం క్రితం'),
  hoursAgo: (n) => plural(n, `${n} గంటల క్రితం`, '1 గంట క్రితం'),
  daysAgo: (n) => plural(n, `${n} రోజుల క్రితం`, '1 రోజు క్రితం'),
} satisfies SameAs<typeof en>
