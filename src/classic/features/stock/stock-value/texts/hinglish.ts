/*
 * Hindi in Latin letters for the stock value page. A key added to or renamed in `en.ts` has to be
 * followed here, as the compiler compares the two shapes.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  worthOf: (shop) => `Stock ki keemat · ${shop}`,
  enterPurchase: 'Kharid darj karein',
  notLoaded: 'Maal ki suchi nahi khuli',
  noShop: 'Koi dukaan nahi chuni.',
  cost: 'Laagat bhaav par',
  mrp: 'MRP par',
  both: 'Kuchh laagat bhaav par, kuchh MRP par',
  notCome: 'Keemat abhi nahi khuli',
  noGoods: 'Abhi koi maal nahi',
  noStockAnswer: 'Stock nahi khula',
  noPrices: 'Daam darj nahi',
  noPricesOnServer: 'Server par daam nahi hain',
  noneInShop: 'Is dukaan mein abhi koi maal nahi.',
  setUpByAi: 'AI se shuruaati stock darj karein',
  fromPages: 'Register ke pannon ki photo se',
  low: 'Kam bacha',
  // The second half matters: a product with a level of 10 is low at 10 bottles, whatever `n` says.
  lowMeans: (n) => `Kam: ${n} ya usse kam botalein, jahan koi seema tay nahi`,
  out: 'Khatam',
  findBrand: 'Brand khojein',
  nothingFound: 'Kuchh nahi mila.',
} satisfies SameAs<typeof en>
