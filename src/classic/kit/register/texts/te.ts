/*
 * Telugu labels of the switch for new goods, held by type to the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newWillBeAdded: 'కొత్త సరుకుగా చేరుతుంది',
  newLeftOut: 'కొత్త సరుకు, ఇప్పుడు చేరదు. చేర్చాలంటే ఆన్ చేయండి',
} satisfies SameAs<typeof en>
