import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'Sabhi dukaanon ka milaakar',
  notConfirmed: 'Abhi pakka nahi hua',
  someDidNotLoad: 'Kuchh rakam nahi khuli',
  ledgerDidNotLoad: 'Aapke nakad ka len-den nahi khula',
  teamCash: 'Team ke paas nakad',
  somebody: 'Team ka sadasya',
  staffNotConfirmed: 'Staff ne pakka nahi kiya',
  recentCash: 'Aapke nakad ka len-den',
  noEntries: 'Abhi aapke nakad ka koi len-den nahi',
  saleOf: (day) => `${day} ki bikri`,
  sale: 'Bikri',
  cashFromSale: 'Bikri ka nakad aaya',
  depositedIn: (account) => `Bank mein jama: ${account}`,
  takenToBank: 'Aapne bank mein jama kiya',
  leftYourHands: 'Aapke haath se gaya',
  receivedFrom: (name) => `${name} se mila`,
  balanceCorrected: 'Aapka balance theek kiya gaya',
  otherEntry: 'Doosra len-den',
  handedBy: (name) => `${name} nakad saunp rahe hain`,
  awaitsAcceptance: 'Maanna baaki',
  accept: 'Maan lein',
  accepted: (amount) => `${amount} maan liye. Ab yeh nakad aapke paas hai.`,
  notAccepted: 'Maanna darj nahi hua. Thodi der mein phir koshish karein.',
} satisfies SameAs<typeof en>
