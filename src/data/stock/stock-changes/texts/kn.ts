/*
 * Kannada wording, whose parameters get their types from the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  countShelf: (now, before) => `ಪುಸ್ತಕದಲ್ಲಿ ಈಗ: ${now}, ಮೊದಲು: ${before}. ಬಾಟಲಿಗಳನ್ನು ಎಣಿಸಿ: ${now} ಇದ್ದರೆ ದಾಖಲಾಗಿದೆ.`,
} satisfies SameAs<typeof en>
