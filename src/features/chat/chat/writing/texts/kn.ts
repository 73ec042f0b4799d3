/*
 * Holds the Kannada texts for writing in a group.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  andMore: (names, count) => `${names} ಮತ್ತು ಇನ್ನೂ ${count} ಜನ`,
  salesGroup: 'ಅಂಗಡಿಯ ಮಾರಾಟ',
  dontReply: 'ಈ ಸಂದೇಶಕ್ಕೆ ಉತ್ತರ ಬೇಡ',
  attach: 'ಫೋಟೋ ಅಥವಾ PDF ಸೇರಿಸಿ',
  file: 'PDF',
  ok: 'ಸರಿ',
  writeHere: 'ಸಂದೇಶ ಬರೆಯಿರಿ',
  draftNotKept: 'ಇದನ್ನು ಉಳಿಸಿಡಲು ಫೋನ್\u200cನಲ್ಲಿ ಜಾಗವಿಲ್ಲ. ಚಾಟ್ ಮುಚ್ಚುವ ಮೊದಲು ಸ್ವಲ್ಪ ಜಾಗ ಖಾಲಿ ಮಾಡಿ.',
  'group.reply_send_failed': 'ಸಂದೇಶ ಹೋಗಿಲ್ಲ. ನೀವು ಬರೆದದ್ದು ಇಲ್ಲಿಯೇ ಇದೆ; ಮತ್ತೆ ಕಳುಹಿಸಿ.',
} satisfies SameAs<typeof en>
