import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  repairs: 'Marammat',
  transport: 'Dhulaai',
  teaAndSnacks: 'Chai-paani',
  wages: 'Tankhwaah / mazdoori',
  electricity: 'Bijli',
  rent: 'Kiraaya',
  other: 'Anya',
  writeExpense: 'Kharch likhein',
  paidFromCash: 'Nakad se kharch',
  whichShops: 'Kis dukaan ka',
  chooseShop: 'Dukaan chuniye',
  spentOn: 'Kis cheez par',
  chooseWhatFor: 'Kis cheez par kharch hua, chuniye',
  writeWhatFor: 'Kharch kis par, likho',
  paidBy: 'Kaise diya',
  note: 'Note (agar chaahein)',
  headNotCreated: 'Yeh mad nahi ban saka. Maalik ya manager se banvaayein.',
  written: (amount) => `${amount} ka kharch likha gaya`,
  notWritten: 'Kharch nahi likha gaya. Thodi der mein phir koshish karein.',
  changed: (amount) => `Kharch badla, purane ${amount} wapas`,
  deleted: (amount) => `Kharch hataya, ${amount} wapas`,
} satisfies SameAs<typeof en>
