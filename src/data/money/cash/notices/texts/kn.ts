import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  cashAndUpi: (cash, upi) => `ನಗದು ${cash} · UPI ${upi}`,
  matchedByTotal: 'ಒಟ್ಟು ಮೊತ್ತದಿಂದ ಹೊಂದಿದೆ',
  confirmed: 'ಖಚಿತವಾಗಿದೆ',
  cashUnconfirmed: 'ನಗದು ಮತ್ತು UPI ಬೇರ್ಪಡಿಸಲಾಗಿದೆ; N.C. ಮತ್ತು ಉಳಿದ ಮೊತ್ತ ಸ್ಪಷ್ಟವಾಗಿ ಓದುವವರೆಗೆ ನಗದು ಖಚಿತವಲ್ಲ.',
  summaryAwaitsSale: 'ಸಾರಾಂಶ ಇಟ್ಟುಕೊಂಡಿದ್ದೇವೆ; ಮಾರಾಟದ ನಗದು ದಾಖಲಾದಾಗ ಹೋಲಿಸಲಾಗುತ್ತದೆ.',
  summaryAwaitsDay: 'ಸಾರಾಂಶ ಇಟ್ಟುಕೊಂಡಿದ್ದೇವೆ; ಆ ದಿನದ ಎಲ್ಲಾ ಮಾರಾಟ ಬಂದಾಗ ನಗದು ಮತ್ತು UPI ಹೋಲಿಸಲಾಗುತ್ತದೆ.',
  cashMismatch: 'ನಗದು ಮತ್ತು UPI ಮೊತ್ತ ಆ ದಿನದ ಮಾರಾಟಕ್ಕೆ ಹೊಂದುತ್ತಿಲ್ಲ.',
  cashHoldersUnclear: 'ನಗದು ಯಾರ ಬಳಿ ಇದೆ ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'message.cash_date_hold': 'ಈ ನಗದು ತಡೆಹಿಡಿಯಲಾಗಿದೆ: ದಿನಾಂಕ ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'message.cash_date_hold_unread': 'ನಗದು ಸಾರಾಂಶದ ದಿನಾಂಕ ಓದಲಾಗಲಿಲ್ಲ.',
  'message.cash_date_hold_day_mismatch': 'ನಗದು ಸಾರಾಂಶದ ದಿನಾಂಕ ದಾಖಲಿಸುತ್ತಿರುವ ದಿನದ್ದಲ್ಲ.',
  'message.cash_date_hold_provenance_missing': 'ಈ ದಿನಾಂಕ ಯಾವ ಪುಟದಿಂದ ಬಂದಿದೆ ಎಂದು ತಿಳಿದಿಲ್ಲ.',
  'message.cash_date_hold_source_mismatch': 'ಈ ದಿನಾಂಕ ಅದು ಬಂದ ಪುಟಕ್ಕೆ ಹೊಂದುತ್ತಿಲ್ಲ.',
  'message.cash_date_hold_day_missing': 'ಈ ನಗದು ಯಾವ ದಿನದ್ದು ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  'count.message': '{date} · {purpose} ಎಣಿಕೆ: ₹{total}. ಎಣಿಕೆ ಮಾತ್ರ ದಾಖಲಾಗಿದೆ; ನಗದು ಒಪ್ಪಿಸಿಲ್ಲ, ದಿನ ಮುಗಿಸಿಲ್ಲ.',
  'count.day': 'ದಿನದ ನಗದು',
  'count.night': 'ರಾತ್ರಿಯ ನಗದು',
} satisfies SameAs<typeof en>
