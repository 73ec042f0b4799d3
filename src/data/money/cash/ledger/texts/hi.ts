/*
 * Hindi wording under the keys of en.ts. `satisfies` checks it against the English texts and still
 * leaves the object its own type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'सभी दुकानों का मिलाकर',
  notConfirmed: 'अभी पक्का नहीं हुआ',
  someDidNotLoad: 'कुछ हिसाब नहीं खुला',
  ledgerDidNotLoad: 'आपके नकद का लेन-देन नहीं खुला',
  teamCash: 'टीम के पास नकद',
  somebody: 'टीम का सदस्य',
  staffNotConfirmed: 'स्टाफ़ ने पक्का नहीं किया',
  notInTotal: 'शून्य से नीचे, ऊपर के जोड़ में नहीं',
  recentCash: 'आपके नकद का लेन-देन',
  noEntries: 'अभी आपके नकद का कोई लेन-देन नहीं',
  // `day` needs no type here: it gets it from the English function through `satisfies`.
  saleOf: (day) => `${day} की बिक्री`,
  sale: 'बिक्री',
  cashFromSale: 'बिक्री का नकद आया',
  depositedIn: (account) => `बैंक में जमा: ${account}`,
  takenToBank: 'आपने बैंक में जमा किया',
  leftYourHands: 'आपने दे दिया',
  // The name stands first, because से follows the word that it belongs to.
  receivedFrom: (name) => `${name} से मिला`,
  balanceCorrected: 'आपका बैलेंस ठीक किया गया',
  otherEntry: 'दूसरा लेन-देन',
  handedBy: (name) => `${name} से नकद आ रहा है`,
  awaitsAcceptance: 'मिलना पक्का नहीं हुआ',
  accept: 'नकद मिल गया',
  accepted: (amount) => `${amount} मिल गए। अब यह नकद आपके पास है।`,
  notAccepted: 'दर्ज नहीं हुआ कि नकद मिल गया। थोड़ी देर में फिर कोशिश करें।',
} satisfies SameAs<typeof en>
