import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'ನಿಮಗೆ ಮಾತ್ರ. ಉಳಿದವರ ಭಾಷೆ ಬದಲಾಗುವುದಿಲ್ಲ.',
  'settings.log_bhejo': 'ಸಹಾಯಕ್ಕಾಗಿ ಆ್ಯಪ್ ರಿಪೋರ್ಟ್ ಕಳುಹಿಸಿ',
  'settings.log_galti': 'ರಿಪೋರ್ಟ್ ಹೋಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  logOut: 'ಲಾಗ್ ಔಟ್',
  logOutOfPhone: 'ಈ ಫೋನ್\u200cನಿಂದ ಲಾಗ್ ಔಟ್ ಆಗಬೇಕೆ?',
  logOutExplained: 'ಮತ್ತೆ ಬರಲು ನಿಮ್ಮ ಫೋನ್ ಸಂಖ್ಯೆಯಿಂದ ಮತ್ತೆ ಲಾಗಿನ್ ಮಾಡಬೇಕು.',
  unsentStay: 'ನಿಮ್ಮ ಕೆಲವು ಸಂದೇಶಗಳು ಹೋಗಿಲ್ಲ. ಅವನ್ನು ಕಳುಹಿಸಲು ಇದೇ ಫೋನ್\u200cನಲ್ಲಿ ಮತ್ತೆ ಲಾಗಿನ್ ಮಾಡಬೇಕು.',
  yesLogOut: 'ಹೌದು, ಲಾಗ್ ಔಟ್ ಮಾಡಿ',
} satisfies SameAs<typeof en>
