import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.title': 'AI ಮೂಲಕ ಖರೀದಿ ದಾಖಲಿಸಿ',
  'purchase.short': 'ಖರೀದಿ',
  'purchase.foreign_liquor': 'IMFL',
  'purchase.processing_invoice': 'ಬಿಲ್ ಕೆಲಸ ನಡೆಯುತ್ತಿದೆ…',
  'purchase.preparing_images': 'ಫೋಟೋಗಳು ಸಿದ್ಧವಾಗುತ್ತಿವೆ…',
  'purchase.compressing_images': 'ಕಳುಹಿಸಲು ಫೋಟೋಗಳು ಸಿದ್ಧವಾಗುತ್ತಿವೆ…',
  'purchase.uploading_images': 'ಫೋಟೋಗಳನ್ನು ಕಳುಹಿಸಲಾಗುತ್ತಿದೆ…',
  'purchase.queued': 'ಸ್ವಲ್ಪ ಹೊತ್ತಿನಲ್ಲಿ ಓದಲಾಗುತ್ತದೆ…',
  'purchase.reading_bill': 'ಬಿಲ್ ಓದಲಾಗುತ್ತಿದೆ…',
  'purchase.reading_gp': 'ಗೇಟ್ ಪಾಸ್ ಓದಲಾಗುತ್ತಿದೆ…',
  'purchase.matching_products': 'ಸರಕನ್ನು ನಿಮ್ಮ ಪಟ್ಟಿಯ ಜೊತೆ ಹೋಲಿಸಲಾಗುತ್ತಿದೆ…',
  'purchase.complete': 'ಮುಗಿಯಿತು',
  stop: 'ನಿಲ್ಲಿಸಿ',
  throwAway: 'ಅಳಿಸಿ',
  nothingRecorded: 'ಏನೂ ದಾಖಲಾಗಿಲ್ಲ. ನಿಮ್ಮ ಫೋಟೋಗಳು ಇಲ್ಲೇ ಇವೆ.',
  unfinishedBills: 'ಅರ್ಧಕ್ಕೆ ನಿಂತ ಬಿಲ್\u200cಗಳು',
  beingRead: 'ಓದಲಾಗುತ್ತಿದೆ',
  billNumbered: (number) => `ಬಿಲ್ ${number}`,
  // The count stands after a colon, so one wording serves every number.
  pages: (n) => `ಪುಟಗಳು: ${n}`,
  rowsToCheck: (n) => `ಪರಿಶೀಲಿಸಬೇಕಾದ ಸಾಲುಗಳು: ${n}`,
} satisfies SameAs<typeof en>
