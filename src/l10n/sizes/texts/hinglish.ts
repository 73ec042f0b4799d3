/*
 * Holds size words in Latin letters; only `Large`, `andBelow` and `bulk` differ from English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  Nip: 'Nip',
  Quarter: 'Quarter',
  Half: 'Half',
  Full: 'Full',
  Large: 'Badi',
  // The limit follows the size: "330ml" gives "330ml tak".
  andBelow: (size) => `${size} tak`,
  bulk: 'Keg',
} satisfies SameAs<typeof en>
