/*
 * Telugu words for reading a supplier's bill, with the keys and parameters of the English ones,
 * against which `satisfies` checks them.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.title': 'AI తో కొనుగోలు నమోదు చేయండి',
  'purchase.short': 'కొనుగోలు',
  'purchase.foreign_liquor': 'IMFL',
  'purchase.processing_invoice': 'బిల్లు పని జరుగుతోంది…',
  'purchase.preparing_images': 'ఫోటోలు సిద్ధమవుతున్నాయి…',
  'purchase.compressing_images': 'పంపడానికి ఫోటోలు సిద్ధమవుతున్నాయి…',
  'purchase.uploading_images': 'ఫోటోలు పంపుతోంది…',
  'purchase.queued': 'కాసేపట్లో చదువుతుంది…',
  'purchase.reading_bill': 'బిల్లు చదువుతోంది…',
  'purchase.reading_gp': 'గేట్ పాస్ చదువుతోంది…',
  'purchase.matching_products': 'సరుకును మీ జాబితాతో పోలుస్తోంది…',
  'purchase.complete': 'పూర్తయింది',
  stop: 'ఆపండి',
  throwAway: 'తీసేయండి',
  nothingRecorded: 'ఏదీ నమోదు కాలేదు. మీ ఫోటోలు ఇక్కడే ఉన్నాయి.',
  unfinishedBills: 'పూర్తికాని బిల్లులు',
  beingRead: 'చదువుతోంది',
  // The number is put in as the text it comes as, without any formatting.
  billNumbered: (number) => `బిల్లు ${number}`,
  // A label with a colon needs no singular: 1 and 4 differ only in the digit.
  pages: (n) => `పేజీలు: ${n}`,
  rowsToCheck: (n) => `చూడాల్సిన వరుసలు: ${n}`,
} satisfies SameAs<typeof en>
