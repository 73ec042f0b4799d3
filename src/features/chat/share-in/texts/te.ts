import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'ఫైల్ ఖాళీగా ఉంది',
  noRoomForIt: 'ఈ ఫోన్\u200cలో చోటు లేదు',
  replaced: 'దీని తర్వాత వేరేది షేర్ చేశారు',
  fromElsewhere: 'వేరే యాప్ లేదా పేజీ నుండి',
} satisfies SameAs<typeof en>
