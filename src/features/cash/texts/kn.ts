/*
 * Kannada wording for giving and asking for cash; the caller supplies the button's name and the
 * time left.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'ನಗದು ಕೊಡಿ ಅಥವಾ ಕೇಳಿ',
  handoverExplained: (button) => `ಮೊದಲು ನಗದು ಕೊಡಿ, ನಂತರ «${button}» ಒತ್ತಿ. ಆಮೇಲೆ ಆ ನಗದು ಅವರ ಹೆಸರಿನಲ್ಲಿ ಇರುತ್ತದೆ.`,
  timeLeft: (time) => `ಉಳಿದ ಸಮಯ ${time}`,
  requestsDidNotLoad: 'ನಗದು ಕೇಳಿದವರ ಪಟ್ಟಿ ತೆರೆಯಲಿಲ್ಲ.',
  personGone: 'ಇವರು ಈಗ ತಂಡದಲ್ಲಿ ಇಲ್ಲ. ಬೇರೆಯವರನ್ನು ಆರಿಸಿ.',
} satisfies SameAs<typeof en>
