/*
 * Telugu wording for the older call screens, compared by `satisfies` with the shape of the English
 * texts, which are imported as a type only.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  teamCalls: 'బృందం కాల్స్',
  callReliability: 'కాల్ మోగుతుందా',
  callHistory: 'పాత కాల్స్',
  searchTeammates: 'బృందంలో వెతకండి',
  noTeammatesFound: 'ఈ పేరుతో ఎవరూ దొరకలేదు',
  noTeammatesYet: 'బృందంలో ఇంకా ఎవరూ లేరు',
  teammatesDidNotLoad: 'బృందం సభ్యులు లోడ్ కాలేదు',
  historyDidNotLoad: 'పాత కాల్స్ లోడ్ కాలేదు',
  teammate: 'బృందం సభ్యుడు',
  unknown: 'పేరు తెలియదు',
  unavailable: 'కాల్స్ తీసుకోలేరు',
  openAppToReceive: 'కాల్ తీసుకోవడానికి వారు యాప్ తెరవాలి',
  prev: 'మునుపటి',
  next: 'తర్వాత',
  pageOf: (page, count) => `పేజీ ${page} / ${count}`,
  allGood: 'అంతా సరిగ్గా ఉంది — యాప్ మూసి ఉన్నా కాల్ మోగుతుంది.',
  someOff: 'కొన్ని అనుమతులు ఆఫ్\u200cలో ఉన్నాయి, కాబట్టి యాప్ మూసి ఉన్నప్పుడు కాల్ మోగకపోవచ్చు.',
  notifications: 'నోటిఫికేషన్లు',
  notificationsWhy: 'దీనితో వచ్చే కాల్ కనిపిస్తుంది.',
  checkAgain: 'అనుమతులను మళ్ళీ చూడండి',
  turnOn: 'కాల్ మోగడానికి ఆన్ చేయండి',
  hint: 'అనుమతి ఇవ్వడానికి ఫోన్ సెట్టింగ్స్ తెరుచుకోవచ్చు. కొన్ని ఫోన్\u200cలలో (Xiaomi, Realme, Oppo, Vivo) Brevanto కోసం "Autostart" కూడా ఆన్ చేయండి.',
} satisfies SameAs<typeof en>
