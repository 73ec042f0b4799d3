/*
 * The Telugu sentences for handing cash over, held to the shape of the English object by
 * `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'నగదు ఇవ్వండి లేదా అడగండి',
  handoverExplained: (button) => `ముందు నగదు ఇవ్వండి, తర్వాత «${button}» నొక్కండి. ఆ తర్వాత ఆ నగదు వారి పేరు మీద ఉంటుంది.`,
  nobodyAsks: (button) => `ఇప్పుడు మిమ్మల్ని ఎవరూ నగదు అడగలేదు. మీ నుంచి నగదు తీసుకునేవారు ముందు తమ ఫోన్\u200cలో «${button}» నొక్కాలి.`,
  timeLeft: (time) => `మిగిలిన సమయం ${time}`,
  requestsDidNotLoad: 'నగదు అడిగిన వారి జాబితా తెరుచుకోలేదు.',
  requestSent: 'అభ్యర్థన పంపాం — ఒప్పుకోగానే నగదు మీ దగ్గరకు వస్తుంది',
  personGone: 'వీరు ఇప్పుడు బృందంలో లేరు. వేరొకరిని ఎంచుకోండి.',
} satisfies SameAs<typeof en>
