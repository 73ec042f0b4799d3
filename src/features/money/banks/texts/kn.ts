/*
 * Gives the bank screens their wording in Kannada, checked at compile time against the type of the
 * English texts. The amount goes into the balance line as it comes.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAllowed: 'ಬ್ಯಾಂಕ್ ಖಾತೆಗಳನ್ನು ಬದಲಿಸಲು ನಿಮಗೆ ಅನುಮತಿ ಇಲ್ಲ — ಮಾಲೀಕರನ್ನು ಕೇಳಿ',
  amount: 'ಮೊತ್ತ',
  validAmount: 'ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ, ಉದಾ. 1250 ಅಥವಾ 1250.50',
  date: 'ದಿನಾಂಕ',
  referenceNo: 'ರೆಫರೆನ್ಸ್ ನಂಬರ್',
  note: 'ಟಿಪ್ಪಣಿ',
  thisMonth: 'ಈ ತಿಂಗಳು',
  odRepayment: 'OD ಮರುಪಾವತಿ',
  adjustment: 'ತಿದ್ದುಪಡಿ',
  entry: 'ನಮೂದು',
  balanceAfter: (amount) => `ಬ್ಯಾಲೆನ್ಸ್ ${amount}`,
} satisfies SameAs<typeof en>
