/*
 * Holds the same words in Hindi written with Latin letters, for the sheet errors, the approval
 * button and the opening stock cards.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * alreadyRunning goes with sendTodaysRegister and startingFresh with sendFirstBill: each pair is
 * drawn as one button with a small second line, so the two must be worded to fit each other.
 */
export default {
  sheetNotFound: 'Yeh bikri ka parcha ab nahi hai, ya kisi aur dukaan ka hai.',
  sheetNeedsNetwork: 'Yeh bikri ka parcha abhi phone mein nahi hai. Internet se judkar phir koshish karein.',
  sheetsDidNotLoad: 'Parche nahi khule.',
  openApproval: 'Manzoori ka page kholein',
  openingStockHeading: 'BREVANTO · Shuruaati stock',
  firstStep: 'Pehla kaam',
  whatKindOfShop: 'Pehle shuruaati stock darj karte hain. Dukaan kaisi hai?',
  alreadyRunning: 'Pehle se chal rahi hai',
  startingFresh: 'Nayi shuruaat',
  sendTodaysRegister: 'Aaj ke register ke panne bhejiye. Hamari team jaanchkar stock darj karegi.',
  sendFirstBill: 'Pehla bill aur gate pass bhejiye. Aap jaanchkar stock mein jodenge.',
  willShowHere: 'Stock darj hote hi yahan dikhega.',
  underReview: 'Jaanch mein',
  parkhiIsChecking: 'Hamari team jaanch rahi hai',
  firstStepDone: 'Pehla kaam ho gaya',
  sheetsFromTonight: 'Aaj raat se bikri ka parcha bhej sakte hain',
} satisfies SameAs<typeof en>
