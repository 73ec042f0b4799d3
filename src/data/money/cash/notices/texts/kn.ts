/*
 * Kannada wording for the notices about cash, from the match with the day's sale to the reasons
 * for holding cash whose date is in doubt. `satisfies` checks the object against the type of the
 * English texts while keeping its own exact type, so a missing key shows up at compile time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The names in braces in 'count.message' stay in Latin letters, the same as in the other
 * languages, because they are placeholders and not words to translate.
 */
export default {
  // Cash comes first and UPI second, both as ready text; swapping them would put the amounts under
  // the wrong label.
  cashAndUpi: (cash, upi) => `ನಗದು ${cash} · UPI ${upi}`,
  matchedByTotal: 'ಒಟ್ಟು ಮೊತ್ತ ತಾಳೆಯಾಗಿದೆ',
  confirmed: 'ಖಚಿತವಾಗಿದೆ',
  cashUnconfirmed: 'ನಗದು ಮತ್ತು UPI ಬೇರ್ಪಡಿಸಲಾಗಿದೆ; N.C. ಮತ್ತು ಉಳಿದ ಮೊತ್ತ ಸ್ಪಷ್ಟವಾಗಿ ಓದುವವರೆಗೆ ನಗದು ಖಚಿತವಲ್ಲ.',
  summaryAwaitsSale: 'ನಗದು ಲೆಕ್ಕ ಬಂದಿದೆ; ಮಾರಾಟದ ನಗದು ದಾಖಲಾದ ಮೇಲೆ ಹೋಲಿಸಲಾಗುತ್ತದೆ.',
  summaryAwaitsDay: 'ನಗದು ಲೆಕ್ಕ ಬಂದಿದೆ; ಆ ದಿನದ ಎಲ್ಲಾ ಮಾರಾಟ ಬಂದ ಮೇಲೆ ನಗದು ಮತ್ತು UPI ಹೋಲಿಸಲಾಗುತ್ತದೆ.',
  cashMismatch: 'ನಗದು ಮತ್ತು UPI ಮೊತ್ತ ಆ ದಿನದ ಮಾರಾಟಕ್ಕೆ ಹೊಂದುತ್ತಿಲ್ಲ.',
  cashHoldersUnclear: 'ನಗದು ಯಾರ ಬಳಿ ಇದೆ ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'message.cash_date_hold': 'ಈ ನಗದು ಇನ್ನೂ ದಾಖಲಾಗಿಲ್ಲ: ದಿನಾಂಕ ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'message.cash_date_hold_unread': 'ನಗದು ಲೆಕ್ಕದಲ್ಲಿರುವ ದಿನಾಂಕ ಓದಲಾಗಲಿಲ್ಲ.',
  'message.cash_date_hold_day_mismatch': 'ನಗದು ಲೆಕ್ಕದ ದಿನಾಂಕ ದಾಖಲಿಸುತ್ತಿರುವ ದಿನದ್ದಲ್ಲ.',
  'message.cash_date_hold_provenance_missing': 'ಈ ದಿನಾಂಕ ಯಾವ ಪುಟದಿಂದ ಬಂದಿದೆ ಎಂದು ತಿಳಿದಿಲ್ಲ.',
  'message.cash_date_hold_source_mismatch': 'ಈ ದಿನಾಂಕ ಅದು ಬಂದ ಪುಟಕ್ಕೆ ಹೊಂದುತ್ತಿಲ್ಲ.',
  'message.cash_date_hold_day_missing': 'ಈ ನಗದು ಯಾವ ದಿನದ್ದು ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'count.message': '{date} · {purpose} ಎಣಿಕೆ: ₹{total}. ಎಣಿಕೆ ಮಾತ್ರ ದಾಖಲಾಗಿದೆ; ನಗದು ಒಪ್ಪಿಸಿಲ್ಲ, ದಿನ ಮುಗಿಸಿಲ್ಲ.',
  'count.day': 'ಹಗಲಿನ ನಗದು',
  'count.night': 'ರಾತ್ರಿಯ ನಗದು',
} satisfies SameAs<typeof en>
