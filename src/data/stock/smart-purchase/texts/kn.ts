/*
 * Words the same notes in Kannada, checked against the English table.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notWhole: (what) => `ಪೂರ್ತಿ ಬಂದಿಲ್ಲ: ${what}`,
  shortBottles: (bottles) => `${bottles} ಕಡಿಮೆ`,
  brokenBottles: (bottles) => `ಒಡೆದದ್ದು ${bottles}`,
  // The escape is a zero-width non-joiner, invisible if typed: it keeps the letters around it from
  // joining.
  costDiffers: (bill, last) => `ಬಿಲ್\u200cನಲ್ಲಿ ದರ ${bill}, ಹಿಂದಿನ ಬಾರಿ ${last}`,
  wasUnsure: 'AI ಗೆ ಖಚಿತವಿರಲಿಲ್ಲ: ಒಮ್ಮೆ ನೋಡಿ',
  wasAmbiguous: 'ಇಂಥ ಸರಕು ಒಂದಕ್ಕಿಂತ ಹೆಚ್ಚು ಇವೆ: ಒಮ್ಮೆ ನೋಡಿ',
  mapped: (brand, product) => `ನೀವು ಆರಿಸಿದ್ದು: "${brand}" → ${product}`,
} satisfies SameAs<typeof en>
