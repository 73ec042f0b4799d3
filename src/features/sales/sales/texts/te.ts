import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The keys are checked against the English texts when types are checked. The import there is for
 * types only, so this module doesn't load the English words when it runs.
 */
export default {
  sheetNotFound: 'ఈ సేల్ షీట్ ఇప్పుడు లేదు, లేదా వేరే దుకాణానిది.',
  sheetNeedsNetwork: 'ఈ సేల్ షీట్ ఇంకా ఫోన్\u200cలో లేదు. ఇంటర్నెట్\u200cకు కనెక్ట్ అయి మళ్ళీ ప్రయత్నించండి.',
  sheetsDidNotLoad: 'సేల్ షీట్\u200cలు లోడ్ కాలేదు.',
  openApproval: 'ఆమోదం స్క్రీన్ తెరవండి',
  openingStockHeading: 'BREVANTO · ఓపెనింగ్ స్టాక్',
  firstStep: 'మొదటి పని',
  whatKindOfShop: 'ఓపెనింగ్ స్టాక్ నమోదు చేద్దాం. దుకాణం ఎలాంటిది?',
  alreadyRunning: 'ఇప్పటికే నడుస్తోంది',
  startingFresh: 'కొత్తగా మొదలు',
  sendTodaysRegister: 'ఈరోజు రిజిస్టర్ పేజీలు పంపండి. Brevanto బృందం సరిచూసి స్టాక్ నమోదు చేస్తుంది.',
  sendFirstBill: 'మొదటి బిల్లు, గేట్ పాస్ పంపండి. మీరు సరిచూసి స్టాక్\u200cలో చేరుస్తారు.',
  willShowHere: 'స్టాక్ నమోదు కాగానే ఇక్కడ కనిపిస్తుంది.',
  underReview: 'తనిఖీలో ఉంది',
  parkhiIsChecking: 'మా బృందం తనిఖీ చేస్తోంది',
  firstStepDone: 'మొదటి పని అయింది',
  sheetsFromTonight: 'ఈ రాత్రి నుండి సేల్ షీట్\u200cలు పంపవచ్చు',
} satisfies SameAs<typeof en>
