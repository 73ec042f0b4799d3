/*
 * Hindi wording in Latin letters, held to the keys of the English texts by satisfies. The
 * parameters need no types of their own, as they come from there.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'Din band',
  open: 'Din khula',
  totalSale: 'Kul bikri',
  tryAgain: 'Phir koshish karein',
  auditTrail: 'Kisne kya kiya',
  noSaleEntry: 'Is din ki koi bikri darj nahi',
  notClosed: 'Din band nahi hua',
  noClosingRecord: 'server par din band hona darj nahi hai',
  closedBy: (name) => `${name} ne band kiya`,
  dayClosed: (date) => `Din band: ${date}`,
  // One form for any count: "Bikri ki entry: 1" reads as well as "Bikri ki entry: 3".
  entriesAdded: (entries) => `Bikri ki entry: ${entries}`,
  backdated: (days) => `${days} din baad likhi`,
  // Differs from the text above only by the reason at its end, so a change belongs in both.
  backdatedExplained: (days) => `${days} din baad likhi · wajah likhi hai`,
  askClose: (date) => `${date} ka din band karein?`,
  closeExplained: 'Band hone ke baad is din ka hisaab sirf dekha ja sakta hai. Badalne ke liye wajah likhni hogi.',
  salesOf: (entries) => `Bikri · ${entries} entry`,
  purchases: 'Kharid',
  variance: 'Fark',
  // For 2 purchases it begins "₹0 mein darj kharid: 2."; the rest doesn't depend on the count.
  freePurchases: (purchases) =>
    `₹0 mein darj kharid: ${purchases}. Ise theek kiye bina din band karenge, to stock aur nakad dono mein fark rahega.`,
  closeIt: 'Haan, band karein',
  mendPurchases: 'Pehle kharid theek karein',
  serverRefused: 'Server ne band nahi kiya',
} satisfies SameAs<typeof en>
