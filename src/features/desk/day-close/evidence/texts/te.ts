import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichPhoto: 'ఈ అమౌంట్లు ఏ ఫోటోలో ఉన్నాయి? ఆ ఫోటోను నొక్కండి.',
  olderPhotos: 'పాత ఫోటోలు',
  noPhotos: 'ఇక్కడ మీ ఫోటో లేదు. దుకాణం అమ్మకాల గ్రూప్\u200cలో ఫోటో పంపి, అక్కడి నుంచే రోజు క్లోజ్ చేయండి.',
} satisfies SameAs<typeof en>
