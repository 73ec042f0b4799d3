import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notSupported: 'ಈ ಫೋನ್\u200cನಿಂದ ಸ್ಕ್ರೀನ್ ತೋರಿಸಲಾಗದು — ಸಪೋರ್ಟ್ ಜೊತೆ ಇಲ್ಲಿ ಬರೆದು ಮಾತನಾಡಬಹುದು',
  agent: 'ಸಪೋರ್ಟ್',
  joined: (name) => `${name} ಬಂದಿದ್ದಾರೆ`,
  left: 'ಸಪೋರ್ಟ್\u200cನವರು ಹೋಗಿದ್ದಾರೆ',
  wentBack: 'ಸಪೋರ್ಟ್ ಹಿಂದಿನ ಪುಟ ತೆರೆದಿದೆ',
  asksForControl: 'ಸಪೋರ್ಟ್ ನಿಮ್ಮ ಸ್ಕ್ರೀನ್ ಮೇಲೆ ತೋರಿಸಲು ಅನುಮತಿ ಕೇಳುತ್ತಿದೆ',
  ended: 'ಮಾತುಕತೆ ಮುಗಿದಿದೆ',
} satisfies SameAs<typeof en>
