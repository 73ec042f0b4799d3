/*
 * Hindi wording in Latin letters, under the keys of en.ts and checked against their type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'Sabhi dukaanon ka milaakar',
  belowZero:
    'Shunya se neeche: kharch turant ghat jaata hai, bikri ka nakad us din ka hisaab band hone par hi judta hai.',
  notConfirmed: 'Abhi pakka nahi hua',
  someDidNotLoad: 'Kuchh hisaab nahi khula',
  ledgerDidNotLoad: 'Aapke nakad ka len-den nahi khula',
  teamCash: 'Team ke paas nakad',
  somebody: 'Team ka sadasya',
  staffNotConfirmed: 'Staff ne pakka nahi kiya',
  notInTotal: 'Shunya se neeche, oopar ke jod mein nahi',
  recentCash: 'Aapke nakad ka len-den',
  noEntries: 'Abhi aapke nakad ka koi len-den nahi',
  // The day arrives already formatted and goes in front: '5 May' gives '5 May ki bikri'.
  saleOf: (day) => `${day} ki bikri`,
  sale: 'Bikri',
  cashFromSale: 'Bikri ka nakad aaya',
  depositedIn: (account) => `Bank mein jama: ${account}`,
  takenToBank: 'Aapne bank mein jama kiya',
  leftYourHands: 'Aapne de diya',
  // Takes a trimmed name that isn't empty; an entry without one gets a title from the cash texts
  // instead.
  receivedFrom: (name) => `${name} se mila`,
  balanceCorrected: 'Aapka balance theek kiya gaya',
  correctCash: 'Nakad sahi karein',
  wrongAmount: 'Koi rakam galat hai? Maalik ya admin aapka nakad sahi kar sakte hain.',
  otherEntry: 'Doosra len-den',
  handedBy: (name) => `${name} se nakad aa raha hai`,
  awaitsAcceptance: 'Milna pakka nahi hua',
  accept: 'Nakad mil gaya',
  // Adds no currency sign, so the amount has to be passed in just as it should be read.
  accepted: (amount) => `${amount} mil gaye. Ab yeh nakad aapke paas hai.`,
  notAccepted: 'Darj nahi hua ki nakad mil gaya. Thodi der mein phir koshish karein.',
} satisfies SameAs<typeof en>
