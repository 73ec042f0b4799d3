/*
 * Gives the Kannada wording of the correction questions and the figure names, with `satisfies`
 * checking it against the shape of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * Names in braces, such as {date} and {row}, stand untranslated inside the sentences.
 */
export default {
  'correction.date_ask': 'ಈ ಮಾರಾಟ ಚೀಟಿಯ ದಿನಾಂಕ {date} ಸರಿಯೇ? ನೀವು ಖಚಿತಪಡಿಸುವವರೆಗೆ ಏನೂ ದಾಖಲಾಗುವುದಿಲ್ಲ.',
  'correction.date_pending': 'ದಿನಾಂಕ {date} ಖಚಿತವಾಗಿದೆ. ಪರಿಶೀಲನೆ ಬಾಕಿ ಇದೆ; ಇನ್ನೂ ಏನೂ ದಾಖಲಾಗಿಲ್ಲ.',
  'correction.amount_reply_requested': 'ಸಾಲು {row}: ಮೊತ್ತ ಹೊಂದುತ್ತಿಲ್ಲ. ಈ ಸಂದೇಶಕ್ಕೆ ಉತ್ತರಿಸಿ ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ.',
  'correction.day_source_reply_requested':
    '{day} ದಿನದ ಮೂಲ ಫೋಟೋದಲ್ಲಿ {field} ಎಷ್ಟಿದೆ? ಈ ಪ್ರಶ್ನೆಗೆ ಉತ್ತರವಾಗಿ ಬರೆಯಿರಿ. ಕಳುಹಿಸಿದ ಉತ್ತರವನ್ನು ನಂತರ ಬೇರೆಯಾಗಿ ಖಚಿತಪಡಿಸಿ. ಇದರಿಂದ ನಗದು ಬದಲಾಗುವುದಿಲ್ಲ, ದಿನ ಮುಗಿಸಿದಂತೆ ಆಗುವುದಿಲ್ಲ.',

  // Figures of a day
  cash_total: 'ಒಟ್ಟು ನಗದು',
  upi_total: 'ಒಟ್ಟು UPI',
  expense_total: 'ಒಟ್ಟು ಖರ್ಚು',
  amount: 'ಖರ್ಚಿನ ಮೊತ್ತ',
} satisfies SameAs<typeof en>
