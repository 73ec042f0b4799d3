import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  noneCreated: 'ఎంచుకున్న బ్రాండ్\u200cల నుండి ఏ సరుకునూ జాబితాలో చేర్చలేదు.',
  nameRequired: 'బ్రాండ్ పేరు రాయండి',
  categoryRequired: 'రకం ఎంచుకోండి',
  sizeRequired: 'సైజు ఎంచుకోండి',
  costBelowZero: 'కొనుగోలు ధర 0 కంటే తక్కువ ఉండకూడదు',
  priceBelowZero: 'అమ్మే ధర 0 కంటే తక్కువ ఉండకూడదు',
  mrpBelowPrice: 'MRP అమ్మే ధర కంటే తక్కువ ఉండకూడదు',
} satisfies SameAs<typeof en>
