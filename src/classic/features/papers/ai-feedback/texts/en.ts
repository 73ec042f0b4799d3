/*
 * Holds the English wording of the feedback sheet. Its type is the measure for the other
 * languages, so a key added here is missed there by the type check.
 */
import { plural } from '#l10n/texts.ts'

export default {
  stockSetupDone: 'AI Stock Setup Complete!',
  dailySalesDone: 'Daily Sales Submitted!',
  purchaseDone: 'Purchase Entry Complete!',
  howWasIt: 'How was the AI experience?',
  // The plural comes first, then the singular: 4 gives '4 stars'.
  stars: (n: number) => plural(n, `${n} stars`, '1 star'),
  accurate: 'Accurate',
  fast: 'Fast',
  easyToUse: 'Easy to use',
  correctQuantities: 'Correct quantities',
  wrongItems: 'Wrong items',
  missingItems: 'Missing items',
  matchedReceipts: 'Matched receipts',
  needsImprovement: 'Needs improvement',
  correctPrices: 'Correct prices',
  tellUsMore: 'Tell us more (optional)...',
  submit: 'Submit Feedback',
  skip: 'Skip',
}
