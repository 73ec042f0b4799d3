/*
 * The Hindi wording for the same keys as the English one; satisfies makes a missing key a compile
 * error and gives the parameters their types.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'दिन बंद',
  open: 'दिन खुला',
  totalSale: 'कुल बिक्री',
  tryAgain: 'फिर कोशिश करें',
  auditTrail: 'किसने क्या किया',
  noSaleEntry: 'इस दिन की कोई बिक्री दर्ज नहीं',
  notClosed: 'दिन बंद नहीं हुआ',
  noClosingRecord: 'सर्वर पर दिन बंद होना दर्ज नहीं है',
  closedBy: (name) => `${name} ने बंद किया`,
  dayClosed: (date) => `दिन बंद: ${date}`,
  // The count stands after a colon, so 1 and 3 fit the same sentence and no plural is needed.
  entriesAdded: (entries) => `बिक्री की एंट्री: ${entries}`,
  backdated: (days) => `${days} दिन बाद लिखी`,
  // Begins with the same words as the text above; keep both alike.
  backdatedExplained: (days) => `${days} दिन बाद लिखी · वजह लिखी है`,
  askClose: (date) => `${date} का दिन बंद करें?`,
  closeExplained: 'बंद होने के बाद इस दिन का हिसाब सिर्फ़ देखा जा सकता है। बदलने के लिए वजह लिखनी होगी।',
  salesOf: (entries) => `बिक्री · ${entries} एंट्री`,
  purchases: 'ख़रीद',
  variance: 'फ़र्क़',
  // Here too the number follows a label, unlike in English, where the verb changes with it.
  freePurchases: (purchases) =>
    `₹0 में दर्ज ख़रीद: ${purchases}। इसे ठीक किए बिना दिन बंद करेंगे, तो स्टॉक और नकद दोनों में फ़र्क़ रहेगा।`,
  closeIt: 'हाँ, बंद करें',
  mendPurchases: 'पहले ख़रीद ठीक करें',
  serverRefused: 'सर्वर ने दिन बंद नहीं किया',
} satisfies SameAs<typeof en>
