/*
 * Holds the Kannada register texts. SameAs compares them with the type of the English ones, so a
 * text added there has to be added here as well.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addBoth: 'ಇಂದಿನ ರಿಜಿಸ್ಟರ್ ಫೋಟೋಗಳನ್ನು ಸೇರಿಸಿ: ಬಿಯರ್ ಪುಟಗಳು ಮತ್ತು ಉಳಿದ ಪುಟಗಳು.',
  addPages: 'ಪುಟಗಳ ಫೋಟೋಗಳನ್ನು ಸೇರಿಸಿ.',
  whichPages: 'ಫೋಟೋದಲ್ಲಿ ಯಾವ ಪುಟಗಳಿವೆ? ಒಂದನ್ನು ಒತ್ತಿ.',
  setMissing: (set) => `«${set}» ಪುಟಗಳು ಇನ್ನೂ ಬಾಕಿ. ಅವು ಇದ್ದರೆ ಮಾತ್ರ ರಿಜಿಸ್ಟರ್ ಕಳುಹಿಸಬಹುದು.`,
  alreadySent: 'ಈಗಾಗಲೇ ಕಳುಹಿಸಿದ್ದು',
  pagesNotSent: 'ಕೆಲವು ಪುಟಗಳು ಹೋಗಿಲ್ಲ. ಇಂಟರ್ನೆಟ್ ನೋಡಿ ಮತ್ತೆ ಕಳುಹಿಸಿ. ಯಾವುದೂ ಎರಡು ಬಾರಿ ಹೋಗುವುದಿಲ್ಲ.',
  notPicked: 'ಫೋಟೋ ತೆರೆಯಲಿಲ್ಲ. ಮತ್ತೆ ಆರಿಸಿ.',
} satisfies SameAs<typeof en>
