/*
 * Hindi in Latin letters for the switch on new goods, held to the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newWillBeAdded: 'Naya maal hai, jud jaayega',
  newLeftOut: 'Naya maal hai, abhi chhoda hai. Jodna ho to chaalu karein',
} satisfies SameAs<typeof en>
