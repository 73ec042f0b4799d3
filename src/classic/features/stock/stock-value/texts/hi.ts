/*
 * Hindi words for the page that shows what a shop's stock is worth. `satisfies` has the compiler
 * check them against the shape of `en.ts`, which is imported as a type alone.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  worthOf: (shop) => `स्टॉक की क़ीमत · ${shop}`,
  enterPurchase: 'ख़रीद दर्ज करें',
  notLoaded: 'माल की सूची नहीं खुली',
  noShop: 'कोई दुकान चुनी नहीं है।',
  cost: 'लागत भाव पर',
  mrp: 'MRP पर',
  both: 'कुछ लागत भाव पर, कुछ MRP पर',
  notCome: 'क़ीमत अभी नहीं खुली',
  noGoods: 'अभी कोई माल नहीं',
  noStockAnswer: 'स्टॉक नहीं खुला',
  noPrices: 'दाम दर्ज नहीं',
  noPricesOnServer: 'सर्वर पर दाम नहीं हैं',
  noneInShop: 'इस दुकान में अभी कोई माल नहीं।',
  setUpByAi: 'AI से शुरुआती स्टॉक दर्ज करें',
  fromPages: 'रजिस्टर के पन्नों की फ़ोटो से',
  low: 'कम बचा',
  // `n` holds only where a product has no level of its own, and the sentence must keep saying so.
  lowMeans: (n) => `कम: ${n} या उससे कम बोतलें, जहाँ कोई सीमा तय नहीं`,
  out: 'ख़त्म',
  findBrand: 'ब्रांड खोजें',
  nothingFound: 'कुछ नहीं मिला।',
} satisfies SameAs<typeof en>
