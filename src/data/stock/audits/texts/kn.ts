/*
 * The Kannada wording; its nouns change between one and several, so days, hours and minutes each
 * give `plural` both forms.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notScheduled: 'ದಿನಾಂಕ ನಿಗದಿಯಾಗಿಲ್ಲ',
  overdue: 'ಸಮಯ ಮೀರಿದೆ',
  inDays: (n) => plural(n, `${n} ದಿನಗಳಲ್ಲಿ`, '1 ದಿನದಲ್ಲಿ'),
  inHours: (n) => plural(n, `${n} ಗಂಟೆಗಳಲ್ಲಿ`, '1 ಗಂಟೆಯಲ್ಲಿ'),
  inMinutes: (n) => plural(n, `${n} ನಿಮಿಷಗಳಲ್ಲಿ`, '1 ನಿಮಿಷದಲ್ಲಿ'),
  notStarted: 'ಪರಿಶೀಲನೆ ಶುರುವಾಗಲಿಲ್ಲ',
  expectedNotLoaded: 'ಪುಸ್ತಕದ ನಗದು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
} satisfies SameAs<typeof en>
