/*
 * Gives the same notices in Hindi written with Latin letters. The functions put their arguments in
 * as they come, so numbers, dates and lists have to be formatted before the call. With satisfies,
 * the object is checked against the type made from the English texts and still keeps its own exact
 * type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  readingSaleSheet: 'Parcha padha ja raha hai…',
  saleSheetApproved: (amount) => `Parcha manzoor · ${amount}`,
  pageNumber: (page) => `Panna ${page}`,
  // Lower case, unlike the page number above, because it stands inside a sentence: 3 and 7 give
  // "pankti 3–7".
  rowsWithinSentence: (from, to) => `pankti ${from}–${to}`,
  cashMismatch: 'Nakad aur UPI ka jod din ki bikri se nahi milta.',
  cashHoldersUnclear: 'Nakad kiske paas hai, saaf nahi.',
  rowsNotRecorded: 'Is panne ki kuch panktiyan darj nahi huin.',
  dateUnread: (found) => `Panne ki tareekh nahi padhi gayi: «${found}»`,
  dayClosed: (date) => `${date} ka din band ho chuka hai`,
  dayRecorded: (date) => `${date} ki bikri pehle se darj hai`,
  otherShop: (found, group) => `Panne par dukaan «${found}» hai, par yeh «${group}» ka group hai`,
  readAsOtherKind: (option) => `Yeh panna doosre varg me padha gaya — «${option}» chunkar yahi panna dobara bhejein`,
  fieldsUnread: (row, fields) => `${row}: saaf nahi padha gaya — ${fields}`,
  rateNotListed: (row) => `${row}: is maal ka rate hamari soochi me nahi hai`,
  notRecordedMistakes: 'Parcha darj nahi hua, isme yeh galtiyan hain:',
  notBeer: 'Beer ke alawa',
  receipt: 'Receipt',
  total: 'Total',
  sale: 'Sale',
  rate: 'Rate',
  amount: 'Amount',
  closing: 'Closing',
} satisfies SameAs<typeof en>
