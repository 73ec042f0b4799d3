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
  notInTotal: 'సున్నా కంటే తక్కువ, పై మొత్తంలో చేరలేదు',
  recentCash: 'మీ నగదు లావాదేవీలు',
  noEntries: 'మీ నగదు లావాదేవీలు ఇంకా లేవు',
  saleOf: (day) => `${day} అమ్మకాలు`,
  sale: 'అమ్మకాలు',
  cashFromSale: 'అమ్మకాల నగదు వచ్చింది',
  depositedIn: (account) => `బ్యాంక్ జమ: ${account}`,
  takenToBank: 'మీరు బ్యాంక్\u200cలో జమ చేశారు',
  leftYourHands: 'మీరు ఇచ్చారు',
  // గారి is a polite form after the name, and the name itself stays unchanged before it.
  receivedFrom: (name) => `${name} గారి నుంచి అందింది`,
  balanceCorrected: 'మీ బ్యాలెన్స్ సరిచేశారు',
  otherEntry: 'ఇతర లావాదేవీ',
  handedBy: (name) => `${name} నగదు అప్పగిస్తున్నారు`,
  awaitsAcceptance: 'అందినట్టు నిర్ధారణ కాలేదు',
  accept: 'నగదు అందింది',
  accepted: (amount) => `${amount} అందింది. ఈ నగదు ఇప్పుడు మీ దగ్గర ఉంది.`,
  notAccepted: 'నగదు అందినట్టు నమోదు కాలేదు. కాసేపటి తర్వాత మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
