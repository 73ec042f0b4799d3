/*
 * Holds the Telugu size words; the keys stay English because `rangeName` looks them up by the
 * label's word.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  Nip: 'నిప్',
  Quarter: 'క్వార్టర్',
  Half: 'హాఫ్',
  Full: 'ఫుల్',
  Large: 'పెద్దది',
  // The word for the limit follows the size: "330ml" gives "330ml వరకు".
  andBelow: (size) => `${size} వరకు`,
  bulk: 'కెగ్',
} satisfies SameAs<typeof en>
