/*
 * Words the same four notices in Kannada; a translated {date} or {row} would no longer match the
 * name under which its value is passed.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'ಈ ಮಾರಾಟ ಚೀಟಿಯ ದಿನಾಂಕ {date} ಸರಿಯೇ? ನೀವು ಖಚಿತಪಡಿಸುವವರೆಗೆ ಏನೂ ದಾಖಲಾಗುವುದಿಲ್ಲ.',
  'correction.date_pending': 'ದಿನಾಂಕ {date} ಖಚಿತವಾಗಿದೆ. ಪರಿಶೀಲನೆ ಬಾಕಿ ಇದೆ; ಇನ್ನೂ ಏನೂ ದಾಖಲಾಗಿಲ್ಲ.',
  'correction.amount_reply_requested': 'ಸಾಲು {row}: ಮೊತ್ತ ಹೊಂದುತ್ತಿಲ್ಲ. ಈ ಸಂದೇಶಕ್ಕೆ ಉತ್ತರಿಸಿ ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ.',
  'correction.day_source_reply_requested': 'ಈ ದಿನದ ಒಂದು ಮೊತ್ತ ಸ್ಪಷ್ಟವಿಲ್ಲ. ಈ ಸಂದೇಶಕ್ಕೆ ಉತ್ತರಿಸಿ ಸರಿಯಾದ ಮೊತ್ತ ಬರೆಯಿರಿ.',
} satisfies SameAs<typeof en>
