/*
 * The Kannada words for counting cash, held against the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'count.saving': 'ಎಣಿಕೆ ಉಳಿಸುತ್ತಿದ್ದೇವೆ…',
  'count.storage_error': 'ಈ ಎಣಿಕೆಯನ್ನು ಈ ಫೋನ್\u200cನಲ್ಲಿ ಉಳಿಸಲಾಗಲಿಲ್ಲ. ಈ ಪುಟವನ್ನು ತೆರೆದಿಟ್ಟು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'count.saved': 'ಎಣಿಕೆ ಈ ಗುಂಪಿನಲ್ಲಿ ದಾಖಲಾಗಿದೆ',
  'count.invalid': 'ಪ್ರತಿ ನೋಟಿನ ಎಣಿಕೆಯನ್ನು 0 ರಿಂದ 999999 ವರೆಗೆ ಪೂರ್ಣ ಸಂಖ್ಯೆಯಲ್ಲಿ ಬರೆಯಿರಿ. ಆ ನೋಟು ಒಂದೂ ಇಲ್ಲದಿದ್ದರೆ ಮಾತ್ರ 0 ಬರೆಯಿರಿ.',
  'count.receipt': 'ರಸೀದಿ',
  'count.recorded_at': 'ದಾಖಲಾದ ಸಮಯ',
  'count.group': 'ಈ ಅಂಗಡಿಯ ಗುಂಪು ಆರಿಸಿ',
  'count.no_group': 'ಈ ಅಂಗಡಿಯಲ್ಲಿ ನೀವು ನಗದು ಎಣಿಕೆ ಕಳುಹಿಸಬಹುದಾದ ಗುಂಪು ಇಲ್ಲ.',

  // A count of another day that lies on the phone
  notSentYet: (day) => `${day} ದಿನದ ಎಣಿಕೆ ಇನ್ನೂ ಕಳುಹಿಸಿಲ್ಲ`,
  goOnWithIt: 'ಅದೇ ಎಣಿಕೆ ಮುಂದುವರಿಸಿ',
  countDay: (day) => `${day} ದಿನದ ನಗದು ಎಣಿಸಿ`,
} satisfies SameAs<typeof en>
