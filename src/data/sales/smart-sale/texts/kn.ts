/*
 * Kannada wording for the steps of reading a sale and for what is doubtful in its rows, held to
 * the shape of the English texts by the check at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pickBrand: 'ಬ್ರ್ಯಾಂಡ್ ಆರಿಸಲು ಒತ್ತಿ',
  verifyQuantity: 'ಎಷ್ಟು ಮಾರಾಟವಾಗಿದೆ, ನೋಡಿ',
  quantityDiffers: 'ಮಾರಾಟ ಓಪನಿಂಗ್−ಕ್ಲೋಸಿಂಗ್\u200cಗೆ ಸಮ ಇಲ್ಲ',
  oversold: 'ಸ್ಟಾಕ್ ಇಲ್ಲ / ಸ್ಟಾಕ್\u200cಗಿಂತ ಹೆಚ್ಚು ಮಾರಾಟ',
  unmatched: 'ಬ್ರ್ಯಾಂಡ್ ಪಟ್ಟಿಯಲ್ಲಿ ಸಿಗಲಿಲ್ಲ',
  unmatchedFixed: 'ಬ್ರ್ಯಾಂಡ್ ಪಟ್ಟಿಯಲ್ಲಿ ಸಿಗಲಿಲ್ಲ (ತಾನಾಗಿ ಸರಿಯಾಗಿದೆ)',
  unreadable: 'ಸ್ಪಷ್ಟವಾಗಿ ಓದಲಾಗಲಿಲ್ಲ',
  disagreement: 'AI ಗೆ ಖಚಿತವಿಲ್ಲ — ನೋಡಿ',
  purchaseMissing: 'ಖರೀದಿ ಇನ್ನೂ ದಾಖಲಾಗಿಲ್ಲ',
  doubtfulMatch: 'ಸರಕು ಸರಿಯಾಗಿ ಗುರುತಿಸಿದೆಯೇ ಖಚಿತವಿಲ್ಲ',
  needsReview: 'ನೋಡಿ',
  unread: '(ಓದಲಾಗಲಿಲ್ಲ — ಆರಿಸಲು ಒತ್ತಿ)',
  starting: 'ಶುರುವಾಗುತ್ತಿದೆ...',
  preparing: 'ಫೋಟೋಗಳು ಸಿದ್ಧವಾಗುತ್ತಿವೆ...',
  uploading: 'ಫೋಟೋಗಳನ್ನು ಕಳುಹಿಸಲಾಗುತ್ತಿದೆ...',
  reading: 'AI ಓದುತ್ತಿದೆ...',
  complete: 'ಆಯಿತು!',
  queued: 'ಸ್ವಲ್ಪ ಹೊತ್ತಿನಲ್ಲಿ ಓದಲಾಗುತ್ತದೆ',
  retrying: (attempt) => `ನೆಟ್\u200cವರ್ಕ್ ನಿಂತಿತು — ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಲಾಗುತ್ತಿದೆ (${attempt})...`,
  unnamed: '(ಹೆಸರಿಲ್ಲದ ಸಾಲು)',
} satisfies SameAs<typeof en>
