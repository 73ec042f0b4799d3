/*
 * Holds the Telugu words for licenses and failed excise calls, with the English table setting
 * which keys there must be. `ExciseApiService` takes its leads from such a table by key and
 * recognizes them again by their exact wording.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'గడువు ముగిసింది',
  active: 'అమలులో ఉంది',
  expiringIn: (n) => plural(n, `త్వరలో ముగుస్తుంది (${n} రోజుల్లో)`, `త్వరలో ముగుస్తుంది (1 రోజులో)`, `ఈరోజే చివరి రోజు`),
  fl2a: 'FL-2A (IMFL + బీర్ + వైన్)',
  fl17: 'FL-17 (దేశీ మద్యం + బీర్)',
  cl2: 'CL-2 (గోడౌన్ లైసెన్స్)',
  composite: 'COMPOSITE (అన్ని రకాలు)',

  // Refusals, before the server's own words
  licensesNotLoaded: 'లైసెన్స్\u200cల జాబితా లోడ్ కాలేదు',
  notRenewed: 'కొత్త చివరి తేదీ నమోదు కాలేదు',
  feeNotPaid: 'కట్టిన ఫీజు నమోదు కాలేదు',
  reportsNotLoaded: 'రోజువారీ రిపోర్ట్\u200cలు లోడ్ కాలేదు',
  reportNotMade: 'రిపోర్ట్ తయారు కాలేదు',
  reportNotUploaded: 'రిపోర్ట్ పోర్టల్\u200cకు వెళ్ళలేదు',
  dashboardNotLoaded: 'వివరాలు లోడ్ కాలేదు',
  codeCountsNotLoaded: 'బాటిల్ కోడ్\u200cల లెక్క లోడ్ కాలేదు',
  codesNotLoaded: 'బాటిల్ కోడ్\u200cలు లోడ్ కాలేదు',
  codeNotChecked: 'కోడ్ తనిఖీ కాలేదు',
  wrongCode: 'ఈ కోడ్ సరైనది కాదు',
  notMarkedDamaged: 'పగిలిన బాటిళ్లుగా నమోదు కాలేదు',
  noRoom: 'కట్టిన ఫీజు నమోదు కాలేదు: ఫోన్\u200cలో చోటు లేదు. కొంత చోటు ఖాళీ చేసి మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
