/*
 * Kannada wording for a shop's first steps, held to the English table's type.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  gettingStarted: 'ಆರಂಭದ ಪಟ್ಟಿ',
  firstSale: 'ಮೊದಲ ಮಾರಾಟ',
  firstSaleExplained: 'ಮೊದಲ ಮಾರಾಟ ಚೀಟಿಗೆ ಒಪ್ಪಿಗೆ ಸಿಕ್ಕಾಗ ಗುರುತು ಬೀಳುತ್ತದೆ',
  withParkhi: 'ನಮ್ಮ ತಂಡ ಪರಿಶೀಲಿಸುತ್ತಿದೆ',
  addBankAccount: 'ಬ್ಯಾಂಕ್ ಖಾತೆ ಸೇರಿಸಿ',
  addYourTeam: 'ನಿಮ್ಮ ತಂಡ ಸೇರಿಸಿ',
  // Many, one, none, in that order; the last two have their count in words or as a fixed 1.
  doneOf: (done, total) =>
    plural(done, `${total}ರಲ್ಲಿ ${done} ಕೆಲಸಗಳು ಆಗಿವೆ`, `${total}ರಲ್ಲಿ 1 ಕೆಲಸ ಆಗಿದೆ`, `${total}ರಲ್ಲಿ ಯಾವ ಕೆಲಸವೂ ಆಗಿಲ್ಲ`),
  setUpOpeningStock: 'ಆರಂಭಿಕ ಸ್ಟಾಕ್ ದಾಖಲಿಸಿ',
} satisfies SameAs<typeof en>
