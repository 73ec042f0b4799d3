/*
 * Holds the Kannada card texts, type-checked against the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'ವರದಿ ತೆರೆಯಿರಿ',
  reportDidNotOpen: 'ವರದಿ ತೆರೆಯಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
