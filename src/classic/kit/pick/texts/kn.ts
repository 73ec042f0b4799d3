/*
 * Kannada texts, held to the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selectShop: 'ಅಂಗಡಿ ಆರಿಸಿ',
  noShops: 'ಯಾವುದೇ ಅಂಗಡಿ ಇಲ್ಲ',
} satisfies SameAs<typeof en>
