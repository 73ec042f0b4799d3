/*
 * The Kannada sentences for handing cash over, held to the shape of the English object by
 * `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'ನಗದು ಕೊಡಿ ಅಥವಾ ಕೇಳಿ',
  handoverExplained: (button) => `ಮೊದಲು ನಗದು ಕೊಡಿ, ನಂತರ «${button}» ಒತ್ತಿ. ಆಮೇಲೆ ಆ ನಗದು ಅವರ ಹೆಸರಿನಲ್ಲಿ ಇರುತ್ತದೆ.`,
  nobodyAsks: (button) => `ಈಗ ಯಾರೂ ನಿಮ್ಮಿಂದ ನಗದು ಕೇಳಿಲ್ಲ. ನಿಮ್ಮಿಂದ ನಗದು ಪಡೆಯುವವರು ಮೊದಲು ತಮ್ಮ ಫೋನ್\u200cನಲ್ಲಿ «${button}» ಒತ್ತಬೇಕು.`,
  timeLeft: (time) => `ಉಳಿದ ಸಮಯ ${time}`,
  requestsDidNotLoad: 'ನಗದು ಕೇಳಿದವರ ಪಟ್ಟಿ ತೆರೆಯಲಿಲ್ಲ.',
  requestSent: 'ಕೋರಿಕೆ ಕಳುಹಿಸಲಾಗಿದೆ — ಒಪ್ಪಿದ ಕೂಡಲೇ ನಗದು ನಿಮ್ಮ ಬಳಿ ಬರುತ್ತದೆ',
  personGone: 'ಇವರು ಈಗ ತಂಡದಲ್ಲಿ ಇಲ್ಲ. ಬೇರೆಯವರನ್ನು ಆರಿಸಿ.',
} satisfies SameAs<typeof en>
