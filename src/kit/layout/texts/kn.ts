/*
 * The same texts in Kannada, where `when` opens the sentence instead of ending it.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'ಹೊಸದು ಸೇರಿಸಿ',
  tryAgain: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  notRefreshed: (when: string) => `${when} ನಂತರ ರಿಫ್ರೆಶ್ ಆಗಿಲ್ಲ`,
} satisfies SameAs<typeof en>
