import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'ಈ ಮಾರಾಟ ಚೀಟಿಯ ದಿನಾಂಕ {date} ಸರಿಯೇ? ನೀವು ಖಚಿತಪಡಿಸುವವರೆಗೆ ಏನೂ ದಾಖಲಾಗುವುದಿಲ್ಲ.',
  'correction.date_pending': 'ದಿನಾಂಕ {date} ಖಚಿತವಾಗಿದೆ. ಪರಿಶೀಲನೆ ಬಾಕಿ ಇದೆ; ಇನ್ನೂ ಏನೂ ದಾಖಲಾಗಿಲ್ಲ.',
  'correction.amount_reply_requested': 'ಸಾಲು {row}: ಮೊತ್ತ ಹೊಂದುತ್ತಿಲ್ಲ. ಈ ಸಂದೇಶಕ್ಕೆ ಉತ್ತರಿಸಿ ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ.',
  'correction.day_source_reply_requested':
    '{day}\u200cಗಾಗಿ, ಮೂಲ ಫೋಟೋದಲ್ಲಿರುವ {field} ಅನ್ನು ಈ ಪ್ರಶ್ನೆಗೆ ಉತ್ತರವಾಗಿ ಕಳುಹಿಸಿ. ಉಳಿಸಿದ ಉತ್ತರವನ್ನು ಪ್ರತ್ಯೇಕವಾಗಿ ದೃಢೀಕರಿಸಿ. ಇದರಿಂದ ನಗದು ಬದಲಾಗುವುದಿಲ್ಲ, ದಿನ ಮುಕ್ತಾಯವಾಗುವುದಿಲ್ಲ.',

  // Figures of a day
  cash_total: 'ಒಟ್ಟು ನಗದು',
  upi_total: 'ಒಟ್ಟು UPI',
  expense_total: 'ಒಟ್ಟು ಖರ್ಚು',
  amount: 'ಖರ್ಚಿನ ಮೊತ್ತ',
} satisfies SameAs<typeof en>
