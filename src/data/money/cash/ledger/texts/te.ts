import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'అన్ని దుకాణాలది కలిపి',
  notConfirmed: 'ఇంకా నిర్ధారణ కాలేదు',
  someDidNotLoad: 'కొన్ని అమౌంట్లు లోడ్ కాలేదు',
  ledgerDidNotLoad: 'మీ నగదు లావాదేవీలు లోడ్ కాలేదు',
  teamCash: 'బృందం దగ్గరున్న నగదు',
  somebody: 'బృందం సభ్యులు',
  staffNotConfirmed: 'సిబ్బంది నిర్ధారించలేదు',
  recentCash: 'మీ నగదు లావాదేవీలు',
  noEntries: 'మీ నగదు లావాదేవీలు ఇంకా లేవు',
  saleOf: (day) => `${day} అమ్మకాలు`,
  sale: 'అమ్మకాలు',
  cashFromSale: 'అమ్మకాల నగదు వచ్చింది',
  depositedIn: (account) => `బ్యాంక్ జమ: ${account}`,
  takenToBank: 'మీరు బ్యాంక్\u200cలో జమ చేశారు',
  leftYourHands: 'మీ చేతి నుంచి వెళ్లింది',
  receivedFrom: (name) => `${name} గారి నుంచి అందింది`,
  balanceCorrected: 'మీ బ్యాలెన్స్ సరిచేశారు',
  otherEntry: 'ఇతర లావాదేవీ',
  handedBy: (name) => `${name} నగదు అప్పగిస్తున్నారు`,
  awaitsAcceptance: 'ఒప్పుకోవడం పెండింగ్',
  accept: 'ఒప్పుకోండి',
  accepted: (amount) => `${amount} ఒప్పుకున్నారు. ఈ నగదు ఇప్పుడు మీ దగ్గర ఉంది.`,
  notAccepted: 'ఒప్పుకోవడం నమోదు కాలేదు. కాసేపటి తర్వాత మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
