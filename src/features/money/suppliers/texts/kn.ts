/*
 * Kannada texts of the supplier screens. The English object is imported as a type only, for the
 * check by `satisfies` at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  supplier: 'ಪೂರೈಕೆದಾರ',
  inactive: 'ಈಗ ಖರೀದಿ ಇಲ್ಲ',
  supplierNotFound: 'ಈ ಪೂರೈಕೆದಾರರು ಸಿಗಲಿಲ್ಲ',
  enterName: 'ಹೆಸರು ಬರೆಯಿರಿ',
  amount: 'ಮೊತ್ತ',
  validAmount: 'ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ, ಉದಾ. 1250 ಅಥವಾ 1250.50',
  paidBy: 'ಹೇಗೆ ಪಾವತಿಸಿದ್ದು',
  creditCard: 'ಕ್ರೆಡಿಟ್ ಕಾರ್ಡ್',
  note: 'ಟಿಪ್ಪಣಿ',
  lookingForLast: 'ನಿಮ್ಮ ಹಿಂದಿನ ಪಾವತಿ ದಾಖಲಾಗಿದೆಯೇ ಎಂದು ನೋಡುತ್ತಿದ್ದೇವೆ…',
} satisfies SameAs<typeof en>
