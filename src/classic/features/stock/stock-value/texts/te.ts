import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  worthOf: (shop) => `స్టాక్ విలువ · ${shop}`,
  enterPurchase: 'కొనుగోలు నమోదు చేయండి',
  notLoaded: 'సరుకుల జాబితా లోడ్ కాలేదు',
  noShop: 'దుకాణం ఎంచుకోలేదు.',
  cost: 'కొనుగోలు ధరలో',
  mrp: 'MRPలో',
  both: 'కొన్ని కొనుగోలు ధరలో, కొన్ని MRPలో',
  notCome: 'విలువ ఇంకా లోడ్ కాలేదు',
  noGoods: 'ఇంకా సరుకు లేదు',
  noStockAnswer: 'స్టాక్ లోడ్ కాలేదు',
  noPrices: 'ధరలు నమోదు కాలేదు',
  noPricesOnServer: 'సర్వర్\u200cలో ధరలు లేవు',
  noneInShop: 'ఈ దుకాణంలో ఇంకా సరుకు లేదు.',
  setUpByAi: 'AIతో స్టాక్ నమోదు చేయండి',
  fromPages: 'రిజిస్టర్ పేజీల ఫోటోల నుండి',
  low: 'తక్కువ మిగిలింది',
  // `n` is put in by the caller, so the number isn't repeated in the translations.
  lowMeans: (n) => `తక్కువ: ${n} లేదా అంతకంటే తక్కువ, కనీస పరిమితి లేని చోట`,
  out: 'అయిపోయింది',
  findBrand: 'బ్రాండ్ వెతకండి',
  nothingFound: 'ఏమీ దొరకలేదు.',
} satisfies SameAs<typeof en>
