/*
 * Holds the same texts in Hindi written with Latin letters, checked against the shape of the
 * English ones so that a missing key fails to compile.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'Din band',
  open: 'Din khula',
  totalSale: 'Kul bikri',
  tryAgain: 'Dobara koshish',
  auditTrail: 'Kisne kya kiya',
  noSaleEntry: 'Koi sale entry nahi',
  notClosed: 'Din band nahi hua',
  noClosingRecord: 'day-closing record server par nahi',
  closedBy: (name) => `${name} ne band kiya`,
  dayClosed: (date) => `Din band: ${date}`,
  // The number stands after the colon, so one wording does for 1 and for 5.
  entriesAdded: (entries) => `Bikri ki entry: ${entries}`,
  backdated: (days) => `${days} din baad likhi`,
  // A whole text of its own, not an ending added to backdated, so each language can order its
  // words freely.
  backdatedExplained: (days) => `${days} din baad likhi · wajah likhi hai`,
  askClose: (date) => `${date} ka din band karein?`,
  closeExplained: 'Band hone ke baad is din ka hisaab sirf dekha ja sakta hai. Badalne ke liye wajah likhni hogi.',
  salesOf: (entries) => `Bikri · ${entries} entry`,
  purchases: 'Kharid',
  variance: 'Fark',
  freePurchases: (purchases) =>
    `${purchases} purchase ₹0 value pe ${plural(purchases, 'hain', 'hai')}. Isko theek kiye bina band karenge to stock aur cash dono mein farak rahega.`,
  closeIt: 'Haan, band karo',
  mendPurchases: 'Pehle purchase theek karo',
  serverRefused: 'Server ne band nahi kiya',
} satisfies SameAs<typeof en>
