/*
 * Kannada wording for the evidence panel, checked by type against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichPhoto: 'ಈ ಮೊತ್ತಗಳು ಯಾವ ಫೋಟೋದಲ್ಲಿವೆ? ಆ ಫೋಟೋ ಒತ್ತಿ.',
  olderPhotos: 'ಹಳೆಯ ಫೋಟೋಗಳು',
  noPhotos: 'ಇಲ್ಲಿ ನಿಮ್ಮ ಫೋಟೋ ಇಲ್ಲ. ಅಂಗಡಿಯ ಮಾರಾಟದ ಗುಂಪಿನಲ್ಲಿ ಫೋಟೋ ಕಳುಹಿಸಿ, ಅಲ್ಲಿಂದಲೇ ದಿನ ಮುಗಿಸಿ.',
} satisfies SameAs<typeof en>
