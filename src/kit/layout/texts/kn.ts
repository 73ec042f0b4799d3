import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'ಹೊಸದು ಸೇರಿಸಿ',
  tryAgain: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  notRefreshed: (when: string) => `ರಿಫ್ರೆಶ್ ಆಗಲಿಲ್ಲ. ಕೊನೆಯ ಬಾರಿ: ${when}`,
} satisfies SameAs<typeof en>
