import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  worthOf: (shop) => `स्टॉक की क़ीमत · ${shop}`,
  stock: 'स्टॉक',
  enterPurchase: 'ख़रीद दर्ज करें',
  notLoaded: 'सामान की सूची नहीं मिली',
  noShop: 'कोई दुकान चुनी नहीं है।',
  cost: 'लागत भाव पर',
  mrp: 'MRP पर',
  both: 'लागत/MRP मिला-जुला',
  notCome: 'क़ीमत अभी नहीं आई',
  noGoods: 'अभी कोई सामान नहीं',
  noStockAnswer: 'स्टॉक का जवाब नहीं आया',
  noPrices: 'दाम दर्ज नहीं',
  noPricesOnServer: 'दाम server पर नहीं',
  noneInShop: 'इस दुकान पर अभी कोई सामान नहीं।',
  setUpByAi: 'AI se shuruaati stock darj karein',
  fromPages: 'register के पन्नों की फ़ोटो से',
  low: 'कम बचा',
  lowMeans: (n) => `Kam: ${n} ya usse kam bottle, jahan koi seema tay nahi`,
  out: 'ख़त्म',
  findBrand: 'ब्रांड खोजें',
  nothingFound: 'कुछ नहीं मिला।',
} satisfies SameAs<typeof en>
