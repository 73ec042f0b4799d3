/*
 * Kannada wordings for unchecked Day Summaries, held to the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The word for day is the same after 1 and after {d}; only the number differs.
 */
export default {
  'dq.review.row': 'ದಿನದ ಲೆಕ್ಕದಲ್ಲಿ {amt} ಓದಲಾಗಿದೆ',
  'dq.review.row.no_amount': 'ದಿನದ ಲೆಕ್ಕ ಬಂದಿದೆ, ಮೊತ್ತ ಓದಲಾಗಲಿಲ್ಲ',
  'dq.review.sub': 'ಇನ್ನೂ ಪರಿಶೀಲಿಸಿಲ್ಲ · {d} ದಿನ',
  'dq.review.sub.open': 'ಇನ್ನೂ ಪರಿಶೀಲಿಸಿಲ್ಲ · {d} ದಿನ · {n} ಪ್ರಶ್ನೆ ಬಾಕಿ',
  'dq.review.sub.day': 'ಇನ್ನೂ ಪರಿಶೀಲಿಸಿಲ್ಲ · 1 ದಿನ',
  'dq.review.sub.day_open': 'ಇನ್ನೂ ಪರಿಶೀಲಿಸಿಲ್ಲ · 1 ದಿನ · {n} ಪ್ರಶ್ನೆ ಬಾಕಿ',
  'dq.review.kul': 'ದಿನದ ಲೆಕ್ಕದಿಂದ ಓದಿದ್ದು (ಪರಿಶೀಲಿಸಿಲ್ಲ, ದಾಖಲಾದ ಮಾರಾಟ ಅಲ್ಲ)',
} satisfies SameAs<typeof en>
