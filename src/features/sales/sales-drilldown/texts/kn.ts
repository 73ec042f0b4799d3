/*
 * Gives the Kannada words; the type check holds them to English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  registerPages: 'ರಿಜಿಸ್ಟರ್ ಪುಟಗಳು',
  noBrand: 'ಬ್ರ್ಯಾಂಡ್ ಇಲ್ಲ',
  noSize: 'ಅಳತೆ ಇಲ್ಲ',
} satisfies SameAs<typeof en>
