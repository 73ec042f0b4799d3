import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) => `ಮುಂದುವರಿಯಲು Brevanto ಹೊಸ ಆವೃತ್ತಿ ಬೇಕು. ನಿಮ್ಮಲ್ಲಿ ${installed} ಇದೆ, ಹೊಸದು ${latest}.`,
  whatsNew: 'ಹೊಸದೇನು',
  'sdui.update.banner': 'Brevanto ಹೊಸ ಆವೃತ್ತಿ ಸಿದ್ಧವಾಗಿದೆ.',
  'sdui.update.btn': 'ಅಪ್\u200cಡೇಟ್ ಮಾಡಿ',
  'sdui.update.later': 'ನಂತರ',
  'sdui.update.open_failed': 'ಅಪ್\u200cಡೇಟ್ ತೆರೆಯಲಿಲ್ಲ. ನಿಮ್ಮ ಬ್ರೌಸರ್\u200cನಲ್ಲಿ {pata} ತೆರೆಯಿರಿ.',
} satisfies SameAs<typeof en>
