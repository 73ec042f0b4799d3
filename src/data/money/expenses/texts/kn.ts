/*
 * Kannada wording for the expense heads and the expense form, under the same keys as the English
 * texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  repairs: 'ದುರಸ್ತಿ',
  transport: 'ಸಾಗಣೆ',
  teaAndSnacks: 'ಚಹಾ-ತಿಂಡಿ',
  wages: 'ಸಂಬಳ / ಕೂಲಿ',
  electricity: 'ವಿದ್ಯುತ್',
  rent: 'ಬಾಡಿಗೆ',
  other: 'ಇತರೆ',
  writeExpense: 'ಖರ್ಚು ಬರೆಯಿರಿ',
  // The amount opens the sentence, so whatever the caller passes stands at its very start.
  writeAmount: (amount) => `${amount} ಖರ್ಚು ಬರೆಯಿರಿ`,
  paidFromCash: 'ನಗದಿನಿಂದ ಖರ್ಚು',
  whichShops: 'ಯಾವ ಅಂಗಡಿಯದ್ದು',
  chooseShop: 'ಅಂಗಡಿ ಆರಿಸಿ',
  spentOn: 'ಯಾವುದಕ್ಕೆ ಖರ್ಚು',
  chooseWhatFor: 'ಯಾವುದಕ್ಕೆ ಖರ್ಚಾಯಿತು, ಆರಿಸಿ',
  writeWhatFor: 'ಖರ್ಚು ಯಾವುದಕ್ಕೆ ಎಂದು ಬರೆಯಿರಿ',
  paidBy: 'ಹೇಗೆ ಪಾವತಿಸಿದ್ದು',
  note: 'ಟಿಪ್ಪಣಿ (ಬೇಕಿದ್ದರೆ)',
  headNotCreated: 'ಈ ಖರ್ಚಿನ ಹೆಸರು ಸೇರಿಸಲಾಗಲಿಲ್ಲ. ಮಾಲೀಕರನ್ನು ಅಥವಾ ಮ್ಯಾನೇಜರ್ ಅವರನ್ನು ಕೇಳಿ.',
  written: (amount) => `${amount} ಖರ್ಚು ಬರೆಯಲಾಗಿದೆ`,
  notWritten: 'ಖರ್ಚು ಬರೆಯಲಾಗಲಿಲ್ಲ. ಸ್ವಲ್ಪ ಹೊತ್ತಿನ ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  // `amount` is the sum that the expense had before it was changed; the new one isn't mentioned.
  changed: (amount) => `ಖರ್ಚು ಬದಲಾಗಿದೆ, ಹಳೆಯ ${amount} ಮರಳಿದೆ`,
  deleted: (amount) => `ಖರ್ಚು ಅಳಿಸಲಾಗಿದೆ, ${amount} ಮರಳಿದೆ`,
} satisfies SameAs<typeof en>
