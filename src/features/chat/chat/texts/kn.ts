/*
 * Gives the group chat screen its words in Kannada. The English texts serve only as a type here:
 * `satisfies` holds these keys against them, and nothing of the English is loaded.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * One unread message has a key of its own with the 1 written out; only the text for several
 * carries `{n}`.
 */
export default {
  'group.unread_1': '1 ಓದದ ಸಂದೇಶ',
  'group.unread_n': '{n} ಓದದ ಸಂದೇಶಗಳು',
  'group.reply': 'ಉತ್ತರ',
  'group.copy': 'ಕಾಪಿ ಮಾಡಿ',
  'group.copied': 'ಕಾಪಿ ಆಗಿದೆ',
  'group.not_copied': 'ಕಾಪಿ ಆಗಲಿಲ್ಲ',
  'group.reply_you': 'ನೀವು',
  'group.reply_photo': 'ಫೋಟೋ',
  messagesDidNotLoad: 'ಸಂದೇಶಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ.',
  notAMember: 'ನೀವು ಈ ಗುಂಪಿನಲ್ಲಿಲ್ಲ. ನಿಮ್ಮನ್ನು ಸೇರಿಸಲು ಮ್ಯಾನೇಜರ್ ಅವರಿಗೆ ಹೇಳಿ.',
  'tray.review_delivery_pending': 'ನಮ್ಮ ತಂಡ ಈ ಕಾಗದವನ್ನು ಪರಿಶೀಲಿಸುತ್ತದೆ. ಅಲ್ಲಿಯವರೆಗೆ ಹಣ ದಾಖಲಾಗುವುದಿಲ್ಲ.',
  'tray.purchase_source_review_pending': 'ನಮ್ಮ ತಂಡ ಈ ಬಿಲ್ ಅನ್ನು ಪರಿಶೀಲಿಸುತ್ತದೆ. ಅಲ್ಲಿಯವರೆಗೆ ಸ್ಟಾಕ್ ಸೇರುವುದಿಲ್ಲ.',
  'tray.review_delivery_failed': 'ಕಾಗದ ನಮ್ಮ ತಂಡಕ್ಕೆ ತಲುಪಲಿಲ್ಲ.',
} satisfies SameAs<typeof en>
