import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'ಇದು ದಾಖಲಾಗಿದೆಯೇ ಇಲ್ಲವೇ ಇನ್ನೂ ಗೊತ್ತಿಲ್ಲ.',
  lostEarlier: 'ನಿಮ್ಮ ಹಿಂದಿನ ನಮೂದು ದಾಖಲಾಗಿರಬಹುದು.',
  comesBack: 'ಫಾರ್ಮ್ ಮತ್ತೆ ತೆರೆದು ನೋಡಿ.',
  lookFirst: 'ಮತ್ತೆ ಬರೆಯುವ ಮೊದಲು ಪಟ್ಟಿಯಲ್ಲಿ ನೋಡಿ.',
  checkAgain: 'ಮತ್ತೆ ಪರಿಶೀಲಿಸಿ',
  notSaved: 'ದಾಖಲಾಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  notSavedNoNetwork: 'ದಾಖಲಾಗಲಿಲ್ಲ. ನೆಟ್\u200cವರ್ಕ್ ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  sentElsewhere: 'ದಾಖಲಾಗಲಿಲ್ಲ. ಈ ಫೋನ್\u200cನಲ್ಲಿ ಈ ಫಾರ್ಮ್\u200cನಿಂದ ಒಂದು ನಮೂದನ್ನು ಈಗಾಗಲೇ ಕಳುಹಿಸಲಾಗಿದೆ. ಫಾರ್ಮ್ ಮುಚ್ಚಿ, ಮತ್ತೆ ತೆರೆದು ನೋಡಿ.',
} satisfies SameAs<typeof en>
