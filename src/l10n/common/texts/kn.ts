/*
 * Kannada words for the shared buttons, checked against the keys of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  retry: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  cancel: 'ಬೇಡ',
  close: 'ಮುಚ್ಚಿ',
} satisfies SameAs<typeof en>
