/*
 * Kannada wording for label photos; the English file is imported as a type only, to check this
 * object against it.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notVerified: 'ಫೋಟೋ ಪರಿಶೀಲಿಸಲು ಆಗಲಿಲ್ಲ',
  priceRead: (mrp) => `ಹಿಂಭಾಗದ ಫೋಟೋದಲ್ಲಿ MRP ${mrp} ಇದೆ — ಕೆಳಗೆ ನೋಡಿ.`,
  verified: 'ಫೋಟೋ ಪರಿಶೀಲಿಸಲಾಗಿದೆ.',
  savedUnverified: 'ಫೋಟೋ ಉಳಿಸಲಾಗಿದೆ, ಆದರೆ ತಾನಾಗಿ ಪರಿಶೀಲನೆ ಆಗಲಿಲ್ಲ.',
  savedUnverifiedFor: (why) => `ಫೋಟೋ ಉಳಿಸಲಾಗಿದೆ, ಆದರೆ ತಾನಾಗಿ ಪರಿಶೀಲನೆ ಆಗಲಿಲ್ಲ (${why}).`,
  selectShopFirst: 'ಮೊದಲು ಅಂಗಡಿ ಆರಿಸಿ.',
} satisfies SameAs<typeof en>
