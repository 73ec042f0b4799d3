/*
 * Kannada wording under the keys of `en.ts`, whose type is all that is imported.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  tagline: 'ಅಂಗಡಿಯ ಪೂರ್ತಿ ಲೆಕ್ಕ, ನಿಮ್ಮ ಫೋನ್\u200cನಲ್ಲಿ',
  storageBlocked: 'Brevantoಗೆ ಈ ಫೋನ್\u200cನಲ್ಲಿ ಏನನ್ನೂ ಉಳಿಸಲು ಆಗುತ್ತಿಲ್ಲ',
  storageBlockedHint: 'ಬ್ರೌಸರ್ ಸೆಟ್ಟಿಂಗ್ಸ್\u200cನಲ್ಲಿ ಈ ಪುಟಕ್ಕೆ ಸೈಟ್ ಡೇಟಾ ಅನುಮತಿಸಿ, ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  insecureAddress: 'Brevanto ಸುರಕ್ಷಿತ ವಿಳಾಸದಲ್ಲಿ ಮಾತ್ರ ಕೆಲಸ ಮಾಡುತ್ತದೆ. https:// ನಿಂದ ಶುರುವಾಗುವ ವಿಳಾಸವನ್ನು ತೆರೆಯಿರಿ.',
  browserTooOld: 'ಈ ಬ್ರೌಸರ್ Brevantoಗೆ ತುಂಬಾ ಹಳೆಯದು. ಅದನ್ನು ಅಪ್\u200cಡೇಟ್ ಮಾಡಿ, ನಂತರ ಆ್ಯಪ್ ಮತ್ತೆ ತೆರೆಯಿರಿ.',
  phoneIsFull: 'ಫೋನ್ ತುಂಬಿದೆ. ಸ್ವಲ್ಪ ಜಾಗ ಖಾಲಿ ಮಾಡಿ, ಇಲ್ಲದಿದ್ದರೆ ಮುಂದಿನ ಬಾರಿ ಆ್ಯಪ್ ತೆರೆದಾಗ ಮತ್ತೆ ಲಾಗಿನ್ ಆಗಬೇಕಾಗಬಹುದು.',
  broken: 'Brevanto ನಿಂತುಹೋಗಿದೆ. ಅದನ್ನು ಮತ್ತೆ ತೆರೆಯಿರಿ.',
} satisfies SameAs<typeof en>
