/*
 * Kannada texts for the language hint and for sending logs, typed after English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'ನಿಮಗೆ ಮಾತ್ರ. ಉಳಿದವರ ಭಾಷೆ ಬದಲಾಗುವುದಿಲ್ಲ.',
  'settings.log_bhejo': 'ಸಹಾಯಕ್ಕಾಗಿ ಲಾಗ್ ಕಳುಹಿಸಿ',
  'settings.log_galti': 'ಲಾಗ್ ಹೋಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
