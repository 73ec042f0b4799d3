import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'सभी दुकानों का मिलाकर',
  notConfirmed: 'अभी पक्का नहीं हुआ',
  someDidNotLoad: 'कुछ रकम नहीं खुली',
  ledgerDidNotLoad: 'आपके नकद का लेन-देन नहीं खुला',
  teamCash: 'टीम के पास नकद',
  somebody: 'टीम का सदस्य',
  staffNotConfirmed: 'स्टाफ़ ने पक्का नहीं किया',
  recentCash: 'आपके नकद का लेन-देन',
  noEntries: 'अभी आपके नकद का कोई लेन-देन नहीं',
  saleOf: (day) => `${day} की बिक्री`,
  sale: 'बिक्री',
  cashFromSale: 'बिक्री का नकद आया',
  depositedIn: (account) => `बैंक में जमा: ${account}`,
  takenToBank: 'आपने बैंक में जमा किया',
  leftYourHands: 'आपके हाथ से गया',
  receivedFrom: (name) => `${name} से मिला`,
  balanceCorrected: 'आपका बैलेंस ठीक किया गया',
  otherEntry: 'दूसरा लेन-देन',
  handedBy: (name) => `${name} नकद सौंप रहे हैं`,
  awaitsAcceptance: 'मानना बाक़ी',
  accept: 'मान लें',
  accepted: (amount) => `${amount} मान लिए। अब यह नकद आपके पास है।`,
  notAccepted: 'मानना दर्ज नहीं हुआ। थोड़ी देर में फिर कोशिश करें।',
} satisfies SameAs<typeof en>
