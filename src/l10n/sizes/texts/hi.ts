/*
 * Holds the Hindi size words; the keys stay English because `rangeName` looks them up by the
 * label's word.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  Nip: 'निप',
  Quarter: 'क्वार्टर',
  Half: 'हाफ़',
  Full: 'फ़ुल',
  Large: 'बड़ी',
  // The word for the limit follows the size: "330ml" gives "330ml तक".
  andBelow: (size) => `${size} तक`,
  bulk: 'केग',
} satisfies SameAs<typeof en>
