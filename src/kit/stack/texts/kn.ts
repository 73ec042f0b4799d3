/*
 * The Kannada texts. The question before leaving uses four of them together: `leave`, `notSaved`,
 * `goOn` and `stay`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'ಈ ಪುಟ ತೆರೆಯಲಿಲ್ಲ',
  notOpenedHint: 'ನಿಮ್ಮ ಇಂಟರ್ನೆಟ್ ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  fault: 'ಈ ಪುಟದಲ್ಲಿ ಏನೋ ತಪ್ಪಾಗಿದೆ',
  leave: 'ಈ ಪುಟ ಬಿಟ್ಟು ಹೋಗಬೇಕೆ?',
  notSaved: 'ಇಲ್ಲಿ ಬರೆದದ್ದು ಇನ್ನೂ ಉಳಿಸಿಲ್ಲ.',
  goOn: 'ಬಿಟ್ಟು ಹೋಗಿ',
  stay: 'ಇಲ್ಲೇ ಇರಿ',
} satisfies SameAs<typeof en>
