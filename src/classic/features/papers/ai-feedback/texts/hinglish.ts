/*
 * Holds the wording of the feedback sheet in Hindi written with Latin letters, checked against the
 * English keys like its sister in Devanagari.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockSetupDone: 'AI ne stock darj kar diya!',
  dailySalesDone: 'Ho gaya!',
  purchaseDone: 'Kharid darj ho gayi!',
  howWasIt: 'Yeh kaam kaisa raha?',
  // Read out as the label of a star: 1 gives '1 sitaara', 3 gives '3 sitaare'.
  stars: (n: number) => plural(n, `${n} sitaare`, '1 sitaara'),
  accurate: 'Sahi',
  fast: 'Tez',
  easyToUse: 'Aasaan',
  correctQuantities: 'Ginti sahi',
  wrongItems: 'Galat maal',
  missingItems: 'Maal chhoot gaya',
  matchedReceipts: 'Parche ke barabar',
  needsImprovement: 'Sudhaar chahiye',
  correctPrices: 'Daam sahi',
  tellUsMore: 'Aur kuchh bataana ho to likhein...',
  submit: 'Raay bhejein',
  skip: 'Abhi nahi',
} satisfies SameAs<typeof en>
