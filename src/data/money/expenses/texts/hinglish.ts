/*
 * Hindi in Latin letters for the expense heads and the expense form, with the same keys as the
 * English texts.
 */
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
  // The amount comes first here, unlike in English, which is why these texts are functions and not
  // a fixed beginning to which the amount is added.
  writeAmount: (amount) => `${amount} ka kharch likhein`,
  paidFromCash: 'Nakad se kharch',
  whichShops: 'Kis dukaan ka',
  chooseShop: 'Dukaan chuniye',
  spentOn: 'Kis cheez par',
  chooseWhatFor: 'Kis cheez par kharch hua, chuniye',
  writeWhatFor: 'Kharch kis par hua, likhein',
  paidBy: 'Kaise diya',
  note: 'Khaas baat (agar chaahein)',
  headNotCreated: 'Kharch ka yeh naam nahi juda. Maalik ya manager se judwaayein.',
  written: (amount) => `${amount} ka kharch likha gaya`,
  notWritten: 'Kharch nahi likha gaya. Thodi der mein phir koshish karein.',
  // Expects the amount before the change.
  changed: (amount) => `Kharch badla, purane ${amount} wapas`,
  deleted: (amount) => `Kharch hataaya, ${amount} wapas`,
} satisfies SameAs<typeof en>
