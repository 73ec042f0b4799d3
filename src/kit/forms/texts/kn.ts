import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'ಇದು ದಾಖಲಾಗಿದೆಯೇ ಇಲ್ಲವೇ ಇನ್ನೂ ಗೊತ್ತಿಲ್ಲ.',
  lostEarlier: 'ನಿಮ್ಮ ಹಿಂದಿನ ನಮೂದು ದಾಖಲಾಗಿರಬಹುದು.',
  comesBack: 'ಫಾರ್ಮ್ ಮತ್ತೆ ತೆರೆದು ನೋಡಿ.',
  lookFirst: 'ಮತ್ತೆ ಬರೆಯುವ ಮೊದಲು ಪಟ್ಟಿಯಲ್ಲಿ ನೋಡಿ.',
  checkAgain: 'ಮತ್ತೆ ಪರಿಶೀಲಿಸಿ',
  notThereYet: 'ಇದು ಇನ್ನೂ ದಾಖಲಾಗಿಲ್ಲ. ನಂತರ ತಲುಪಬಹುದು: ಮತ್ತೆ ಕಳುಹಿಸಿದರೂ ಒಂದೇ ಸಲ ಲೆಕ್ಕಕ್ಕೆ ಬರುತ್ತದೆ.',
  correctIt: 'ಸರಿಪಡಿಸಿ',
  throwAway: 'ಅಳಿಸಿ',
  // `toCompare` has no type here and takes it from the `satisfies` at the end.
  isItThere: (toCompare) => `ಇದು ಆಗಲೇ ದಾಖಲಾಗಿದೆಯೇ? ${toCompare}`,
  yesItIs: 'ಹೌದು, ದಾಖಲಾಗಿದೆ',
  cameAsFirst: 'ನೀವು ಸರಿಪಡಿಸುವ ಮೊದಲೇ ಇದು ತಲುಪಿತ್ತು. ಇಲ್ಲಿ ಬರೆದಿರುವಂತೆಯೇ ದಾಖಲಾಗಿದೆ.',
  throwAwayAsk: 'ಈ ನಮೂದನ್ನು ಅಳಿಸಬೇಕೇ?',
  mayStillArrive: 'ಇದನ್ನು ಆಗಲೇ ಕಳುಹಿಸಲಾಗಿದೆ. ನಂತರ ತಲುಪಿ ದಾಖಲಾಗಬಹುದು.',
  sendAgainAsk: 'ಮತ್ತೆ ಕಳುಹಿಸಬೇಕೇ?',
  wouldBeTwice: 'ಇದು ಆಗಲೇ ದಾಖಲಾಗಿದ್ದರೆ ಎರಡು ಸಲ ದಾಖಲಾಗುತ್ತದೆ.',
  notSaved: 'ದಾಖಲಾಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  notSavedNoNetwork: 'ದಾಖಲಾಗಲಿಲ್ಲ. ನೆಟ್\u200cವರ್ಕ್ ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  sentElsewhere: 'ದಾಖಲಾಗಲಿಲ್ಲ. ಈ ಫೋನ್\u200cನಲ್ಲಿ ಈ ಫಾರ್ಮ್\u200cನಿಂದ ಒಂದು ನಮೂದನ್ನು ಈಗಾಗಲೇ ಕಳುಹಿಸಲಾಗಿದೆ. ಫಾರ್ಮ್ ಮುಚ್ಚಿ, ಮತ್ತೆ ತೆರೆದು ನೋಡಿ.',
} satisfies SameAs<typeof en>
