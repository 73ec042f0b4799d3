/*
 * The Kannada texts for booking a purchase, checked against the type of the English ones, which
 * are not loaded at runtime.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  submitAgain: 'ಮತ್ತೆ ಕಳುಹಿಸಿ: ಇದು ಎರಡು ಬಾರಿ ದಾಖಲಾಗುವುದಿಲ್ಲ.',
  'purchase.receipt_unverified': 'ಈ ಖರೀದಿಯನ್ನು ಉಳಿಸಲಾಗಿದೆಯೇ ಎಂದು ಖಚಿತವಿಲ್ಲ: {shop} · {date}. ಮತ್ತೆ ಕಳುಹಿಸುವ ಮೊದಲು ಖರೀದಿ ಪಟ್ಟಿ ನೋಡಿ.',
  'purchase.checkpoint_failed': 'ಈ ಪರಿಶೀಲನೆಯನ್ನು ಈ ಫೋನ್\u200cನಲ್ಲಿ ಉಳಿಸಲಾಗಲಿಲ್ಲ. ಇದನ್ನು ಮುಚ್ಚಬೇಡಿ, ಮತ್ತೆ ಉಳಿಸಿ. ಖರೀದಿಯನ್ನು ಮತ್ತೆ ಕಳುಹಿಸಬೇಡಿ.',
  'purchase.check_history': 'ಖರೀದಿ ಪಟ್ಟಿ ನೋಡಿ',
  'purchase.retry_checkpoint': 'ಮತ್ತೆ ಉಳಿಸಿ',
  'purchase.vendor_missing': 'ಈ ಪೂರೈಕೆದಾರರು ನಿಮ್ಮ ಪಟ್ಟಿಯಲ್ಲಿಲ್ಲ',
  'purchase.create': 'ಸೇರಿಸಿ',
  'purchase.create_vendor': 'ಹೊಸ ಪೂರೈಕೆದಾರರನ್ನು ಸೇರಿಸಿ',
  'purchase.vendor_name': 'ಹೆಸರು',
  'purchase.vendor_phone': 'ಫೋನ್ ನಂಬರ್',
  'purchase.vendor_address': 'ವಿಳಾಸ',
  'purchase.save': 'ಉಳಿಸಿ',
  'purchase.vendor_created': 'ಪೂರೈಕೆದಾರರನ್ನು ಸೇರಿಸಲಾಗಿದೆ',
  'purchase.vendor_linked': 'ಈ ಪೂರೈಕೆದಾರರು ಮೊದಲೇ ಪಟ್ಟಿಯಲ್ಲಿದ್ದರು, ಬಿಲ್ ಅವರ ಹೆಸರಿಗೆ ಸೇರಿದೆ',
  'purchase.save_failed': 'ಉಳಿಸಲಾಗಲಿಲ್ಲ',
} satisfies SameAs<typeof en>
