import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'ఫైల్ ఖాళీగా ఉంది',
  noRoomForIt: 'ఈ ఫోన్\u200cలో చోటు లేదు',
} satisfies SameAs<typeof en>
