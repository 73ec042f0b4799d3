/*
 * Kannada wording for the approval of a sheet.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'ಒಪ್ಪಿಗೆ ಕೊಡಿ',
  askApproval: 'ಈ ಮಾರಾಟ ಚೀಟಿಗೆ ಒಪ್ಪಿಗೆ ಕೊಡಬೇಕೇ?',
  stockGoesDown: 'ಒಪ್ಪಿಗೆ ಕೊಟ್ಟ ತಕ್ಷಣ ಸ್ಟಾಕ್ ಕಡಿಮೆಯಾಗುತ್ತದೆ.',
  correctSheet: 'ಮಾರಾಟ ಚೀಟಿ ತಿದ್ದಿ',
  correctOrFill: (received) => `ಎಣಿಕೆ ಸರಿಪಡಿಸಿ. ನಂತರ ಬಂದ ಬಾಟಲಿಗಳು ಸ್ಟಾಕ್\u200cನಲ್ಲಿ ಇಲ್ಲದಿದ್ದರೆ, ಮೊದಲು ಅವನ್ನು «${received}» ನಲ್ಲಿ ದಾಖಲಿಸಿ.`,
} satisfies SameAs<typeof en>
