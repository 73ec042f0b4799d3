/*
 * Holds the Kannada wording for entering a sale, checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addProduct: 'ಕನಿಷ್ಠ ಒಂದು ಸರಕು ಸೇರಿಸಿ',
  spent: (entries) => `ಖರ್ಚುಗಳು: ${entries}`,
  remarkForExpense: 'ಖರ್ಚು ಬರೆದಿದ್ದೀರಿ, ಯಾವುದಕ್ಕೆ ಎಂದು ಟಿಪ್ಪಣಿಯಲ್ಲಿ ಬರೆಯಿರಿ',
  enterPayment: 'ಎಷ್ಟು ಹಣ ಬಂತು ಎಂದು ಬರೆಯಿರಿ',
  cannotUpdate: 'ಈ ಮಾರಾಟ ಚೀಟಿಯನ್ನು ಬದಲಿಸಲಾಗದು. ಮುಚ್ಚಿ ಮತ್ತೆ ತೆರೆಯಿರಿ.',
  saleDidNotOpen: 'ಬದಲಿಸಲು ಮಾರಾಟ ಚೀಟಿ ತೆರೆಯಲಿಲ್ಲ',
  productsRestored: (products, total, age) => `ಅರ್ಧಕ್ಕೆ ಬಿಟ್ಟ ಮಾರಾಟ ಮತ್ತೆ ತೆರೆದಿದೆ (${age}): ${products} ಸರಕು, ${total}`,
  draftRestored: (age) => `ಅರ್ಧಕ್ಕೆ ಬಿಟ್ಟ ಮಾರಾಟ ಮತ್ತೆ ತೆರೆದಿದೆ (${age})`,
  justNow: 'ಈಗಷ್ಟೇ',
  // The noun keeps one form after any number here, so 1 and 5 share a sentence, for hours and days
  // too.
  minutesAgo: (n) => `${n} ನಿಮಿಷದ ಹಿಂದಿನದು`,
  hoursAgo: (n) => `${n} ಗಂಟೆಯ ಹಿಂದಿನದು`,
  daysAgo: (n) => `${n} ದಿನದ ಹಿಂದಿನದು`,
} satisfies SameAs<typeof en>
