import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  caption: 'ಜೊತೆಗೆ ಏನಾದರೂ ಬರೆಯಿರಿ',
  notTaken: 'ಇವುಗಳನ್ನು ಕಳುಹಿಸಲು ಉಳಿಸಲಾಗಲಿಲ್ಲ. ಫೋನ್\u200cನಲ್ಲಿ ಸ್ವಲ್ಪ ಜಾಗ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'tray.pick_failed': 'ಫೋಟೋ ಅಥವಾ ಫೈಲ್ ತೆರೆಯಲಿಲ್ಲ. ಮತ್ತೆ ಆರಿಸಿ.',
  addMore: 'ಇನ್ನಷ್ಟು ಸೇರಿಸಿ',
  removeThis: 'ಇದನ್ನು ಅಳಿಸಿ',
  checkBeforeSending: 'ಕಳುಹಿಸುವ ಮೊದಲು ನೋಡಿ',
} satisfies SameAs<typeof en>
