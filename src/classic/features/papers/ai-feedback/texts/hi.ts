/*
 * Holds the Hindi wording of the feedback sheet. `satisfies` checks it against the English keys
 * while the texts stay as they are written here.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockSetupDone: 'AI ने स्टॉक दर्ज कर दिया!',
  dailySalesDone: 'हो गया!',
  purchaseDone: 'ख़रीद दर्ज हो गई!',
  howWasIt: 'यह काम कैसा रहा?',
  // The noun changes with the number, so both forms are spelled out.
  stars: (n: number) => plural(n, `${n} सितारे`, '1 सितारा'),
  accurate: 'सही',
  fast: 'तेज़',
  easyToUse: 'आसान',
  correctQuantities: 'गिनती सही',
  wrongItems: 'ग़लत माल',
  missingItems: 'माल छूट गया',
  matchedReceipts: 'पर्चे के बराबर',
  needsImprovement: 'सुधार चाहिए',
  correctPrices: 'दाम सही',
  tellUsMore: 'और कुछ बताना हो तो लिखें...',
  submit: 'राय भेजें',
  skip: 'अभी नहीं',
} satisfies SameAs<typeof en>
