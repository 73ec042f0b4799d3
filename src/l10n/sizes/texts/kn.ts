/*
 * Holds the Kannada size words; the keys stay English because `rangeName` looks them up by the
 * label's word.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  Nip: 'ನಿಪ್',
  Quarter: 'ಕ್ವಾರ್ಟರ್',
  Half: 'ಹಾಫ್',
  Full: 'ಫುಲ್',
  Large: 'ದೊಡ್ಡದು',
  // The word for the limit follows the size: "330ml" gives "330ml ವರೆಗೆ".
  andBelow: (size) => `${size} ವರೆಗೆ`,
  bulk: 'ಕೆಗ್',
} satisfies SameAs<typeof en>
