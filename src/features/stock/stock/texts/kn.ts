/*
 * Kannada words of the stock tab. "satisfies" holds them against the English ones while the object
 * keeps its own type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  items: 'ಸರಕು',
  openingUnderReview: 'ನಮ್ಮ ತಂಡ ಆರಂಭಿಕ ಸ್ಟಾಕ್ ಪರಿಶೀಲಿಸುತ್ತಿದೆ — ದಾಖಲಾದ ಕೂಡಲೇ ಇಲ್ಲಿ ಕಾಣುತ್ತದೆ',
  firstDelivery: 'ಹೊಸ ಅಂಗಡಿಯೇ? ಬಂದ ಸರಕು ಬರೆಯಿರಿ',
  stateUnknown: 'ಸ್ಥಿತಿ ಗೊತ್ತಿಲ್ಲ · ಮತ್ತೆ ನೋಡಿ',
  stockDidNotLoad: 'ಸ್ಟಾಕ್ ಲೋಡ್ ಆಗಲಿಲ್ಲ — ಮತ್ತೆ ನೋಡಲು ಕೆಳಗೆ ಎಳೆಯಿರಿ',
  reloadMrps: 'MRP ಮತ್ತೆ ಲೋಡ್ ಮಾಡಿ',
  see: 'ನೋಡಿ',
} satisfies SameAs<typeof en>
