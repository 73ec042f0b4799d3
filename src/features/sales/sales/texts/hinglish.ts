import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sheetNotFound: 'Yeh bikri ka parcha ab nahi hai, ya kisi aur dukaan ka hai.',
  sheetNeedsNetwork: 'Yeh bikri ka parcha abhi phone mein nahi hai. Internet se judkar phir koshish karein.',
  sheetsDidNotLoad: 'Parche nahi khule.',
  openApproval: 'Manzoori ka parda kholo',
  openingStockHeading: 'BREVANTO · Khula stock',
  firstStep: 'Pehla kaam',
  whatKindOfShop: 'Khula stock banate hain. Dukaan kaisi hai?',
  alreadyRunning: 'Pehle se chal rahi hai',
  startingFresh: 'Nayi shuruaat',
  sendTodaysRegister: 'Aaj ke register ke panne bhejiye. Brevanto team jaanchkar stock lagayegi.',
  sendFirstBill: 'Pehla bill aur gate pass bhejiye. Aap jaanchkar stock me jodenge.',
  willShowHere: 'Stock lagte hi yahan dikhega.',
  underReview: 'Jaanch me',
  parkhiIsChecking: 'Parkhi jaanch rahe hain',
  setUpByParkhi: 'Parkhi ne lagaya',
  sheetsFromTonight: 'Aaj raat se bikri ka parcha bhej sakte hain',
} satisfies SameAs<typeof en>
