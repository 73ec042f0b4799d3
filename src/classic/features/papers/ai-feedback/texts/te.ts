import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockSetupDone: 'AI స్టాక్ నమోదు పూర్తయింది!',
  dailySalesDone: 'అయింది!',
  purchaseDone: 'కొనుగోలు నమోదు పూర్తయింది!',
  howWasIt: 'ఈ పని ఎలా అనిపించింది?',
  stars: (n: number) => plural(n, `${n} నక్షత్రాలు`, '1 నక్షత్రం'),
  accurate: 'సరిగ్గా ఉంది',
  fast: 'వేగంగా ఉంది',
  easyToUse: 'వాడటం సులభం',
  correctQuantities: 'సరైన సంఖ్యలు',
  wrongItems: 'తప్పు సరుకు',
  missingItems: 'కొన్ని సరుకులు చదవలేదు',
  matchedReceipts: 'సేల్ షీట్\u200cతో సరిపోయింది',
  needsImprovement: 'మెరుగుపడాలి',
  correctPrices: 'సరైన ధరలు',
  tellUsMore: 'ఇంకా ఏమైనా చెప్పండి (కావాలంటే)...',
  submit: 'అభిప్రాయం ఇవ్వండి',
  skip: 'ఇప్పుడు వద్దు',
} satisfies SameAs<typeof en>
