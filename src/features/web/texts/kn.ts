/*
 * Kannada words for a web page that loads or is unavailable.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'sdui.web.loading': 'ಪುಟ ತೆರೆಯುತ್ತಿದೆ…',
  'sdui.web.not_available': 'ಈ ಪುಟ ಈಗ ಲಭ್ಯವಿಲ್ಲ.',
} satisfies SameAs<typeof en>
