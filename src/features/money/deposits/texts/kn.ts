/*
 * Kannada words for bank deposits; a key that English has and this lacks fails the type check.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  slipNumber: 'ಚೀಟಿ ನಂಬರ್',
  note: 'ಟಿಪ್ಪಣಿ',
  cannotSee: 'ಬ್ಯಾಂಕ್ ಜಮೆಗಳನ್ನು ನೋಡಲು ನಿಮಗೆ ಅನುಮತಿ ಇಲ್ಲ — ಮಾಲೀಕರನ್ನು ಕೇಳಿ',
  slipNotLoaded: 'ಚೀಟಿಯ ಫೋಟೋ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  sent: (amount) => `${amount} ಜಮೆಯ ವಿವರ ಕಳುಹಿಸಲಾಗಿದೆ. ಇನ್ನು ಮ್ಯಾನೇಜರ್ ಒಪ್ಪಿಗೆ ಕೊಡಬೇಕು.`,
} satisfies SameAs<typeof en>
