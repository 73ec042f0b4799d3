import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  match: 'పోలిక',
  foundIssues: 'AI కనుగొన్న తప్పులు:',
  allCorrect: 'అంతా సరిగా ఉంది!',
  matchesReceipt: 'సేల్ షీట్\u200cతో సరిపోయింది',
  youEntered: 'మీరు రాసింది',
  receiptShows: 'షీట్\u200cలో',
  critical: 'తప్పు',
  warning: 'సరిచూడండి',
  matched: 'సరైనది',
  unknown: 'తెలియదు',
  wrongQuantity: 'సంఖ్య తప్పు',
  wrongPrice: 'ధర తప్పు',
  notFound: 'దొరకలేదు',
  extraItem: 'అదనపు సరుకు',
  // Takes the entered value, then the one on the sheet.
  quantityDiffers: (entered, read) => `సంఖ్యలో తేడా ఉంది - మీరు ${entered} రాశారు, కానీ షీట్\u200cలో ${read} ఉంది`,
  quantityHint: 'షీట్ చూసి సరైన సంఖ్య రాయండి',
  priceDiffers: 'ధరలో తేడా ఉంది - సరైన ధర రాశారో లేదో చూడండి',
  priceHint: 'ధరల జాబితా లేదా షీట్ చూసి నిర్ధారించండి',
  someIssue: 'ఈ సరుకులో ఏదో తప్పుంది',
} satisfies SameAs<typeof en>
