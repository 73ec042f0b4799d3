/*
 * Holds the Hindi texts for a day's audit trail and its closing, with functions where a name, date
 * or number goes in; satisfies checks them against the shape of the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'दिन बंद',
  open: 'दिन खुला',
  totalSale: 'कुल बिक्री',
  tryAgain: 'Dobara koshish',
  auditTrail: 'किसने क्या किया',
  noSaleEntry: 'Koi sale entry nahi',
  notClosed: 'Din band nahi hua',
  noClosingRecord: 'day-closing record server par nahi',
  closedBy: (name) => `${name} ने बंद किया`,
  dayClosed: (date) => `दिन बंद: ${date}`,
  entriesAdded: (entries) => `बिक्री की एंट्री: ${entries}`,
  // 'दिन' is the same for one day and for several, so the number goes in without plural.
  backdated: (days) => `${days} दिन बाद लिखी`,
  backdatedExplained: (days) => `${days} दिन बाद लिखी · वजह लिखी है`,
  askClose: (date) => `${date} का दिन बंद करें?`,
  closeExplained: 'बंद होने के बाद इस दिन का हिसाब सिर्फ़ देखा जा सकता है। बदलने के लिए वजह लिखनी होगी।',
  salesOf: (entries) => `बिक्री · ${entries} एंट्री`,
  purchases: 'ख़रीद',
  variance: 'फ़र्क़',
  // plural is given 'hain' before 'hai', so the order of the two forms matters.
  freePurchases: (purchases) =>
    `${purchases} purchase ₹0 value pe ${plural(purchases, 'hain', 'hai')}. Isko theek kiye bina band karenge to stock aur cash dono mein farak rahega.`,
  closeIt: 'Haan, band karo',
  mendPurchases: 'Pehle purchase theek karo',
  serverRefused: 'Server ne band nahi kiya',
} satisfies SameAs<typeof en>
