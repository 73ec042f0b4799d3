/*
 * Gives the same sentences in Hindi written with Latin letters. The check against the English type
 * at the end makes the compiler report a missing key or a function that doesn't fit, and it also
 * supplies the parameter types, which is why none are written here. Arguments keep the English
 * order even where the sentence uses them in another one. Column names such as Sale and Rate stay
 * in English.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  futureDate: (date) => `Panne par taareekh ${date} likhi hai, jo abhi aayi nahi hai`,
  // The bottle count isn't needed, because "botal" stays the same for one and for many. It must
  // keep its place all the same, since arguments are matched by position and itemCount comes after
  // it.
  billMissing: (date, quantity, _bottleCount, itemCount) =>
    `${date} ka kharid bill darj karein — panne par ${itemCount} maal mein ${quantity} botal aayi likhi hai, par us din ka bill darj nahi hai`,
  // The option is the label of the choice in this language, so it has to be passed in rather than
  // written into the sentence.
  readAsBeerSheet: (ml, option) =>
    `Yeh ${ml} ML ka parcha hai, par beer ke parche ki tarah padha gaya, isliye iska koi maal nahi mila — «${option}» chunkar (photo ke saath «beer» likhe bina) yahi parcha dobara bhejein`,
  itemNotInOurList: (row) => `${row}: yeh maal hamari suchi mein nahi hai`,
  itemTwice: (row) => `${row}: yeh maal panne par do baar likha hai`,
  itemInOtherRow: (row, otherRow) => `${row}: yeh maal pankti ${otherRow} mein bhi likha hai`,
  rateInOurList: (row, rate, rest) => `${row}: hamari suchi mein rate ${rate} hai, ${rest}`,
  // As in English, the note in brackets about the previous day's remaining stock fits the opening
  // figure alone.
  byOurBooks: (row, field, value, rest) =>
    `${row}: hamare hisaab se ${field} ${value} hai (pichhle din ka bacha stock), ${rest}`,
  // The argument sold is a full clause about what the sheet shows, so just the stock part is
  // added; the next sentence takes a bare number and brings its own verb.
  onlySoMuchStock: (rowRef, sold, stock) => `${rowRef}: ${sold}, par stock mein ${stock} hi tha`,
  soldMoreThanStock: (row, sold, stock) => `${row}: bikri ${sold} likhi hai, par stock mein ${stock} hi tha`,
  // The verb comes after the sum, so the closing clause about the sheet has to follow it behind a
  // comma.
  totalOfAllPages: (written, sum, rest) =>
    `Neeche ka jod (${written}): sab pannon ki panktiyan jodein to ${sum} hota hai, ${rest}`,
  totalOfPage: (written, sum, rest) => `Neeche ka jod (${written}): panktiyan jodein to ${sum} hota hai, ${rest}`,
  beerPageOrNot:
    'Pata nahi chala ki yeh beer ka panna hai ya doosra. Panne ka oopar ka hissa photo mein lekar dobara bhejein.',
  // The argument sum is the written calculation and value its result: "8 × 150 = 1,200 hota hai",
  // followed by what the sheet shows.
  equals: (row, sum, value, rest) => `${row}: ${sum} = ${value} hota hai, ${rest}`,
  shouldBe: (row, field, value, rest) => `${row}: ${field} ${value} hona chahiye, ${rest}`,
  opening: 'Opening',
  bothOf: (first, second) => `${first} aur ${second}`,
  correctAndSendAgain: 'Inhein theek karke poora panna dobara bhejein',
  whatToDo: 'Aapko karna hai:',
  // One line and several need different sentences, not just another noun: the verb changes and
  // "inke" becomes "iske". The form for 0 repeats the plural.
  linesWeCheck: (count) =>
    plural(
      count,
      `${count} panktiyan hum khud jaanch rahe hain — inke liye aapko kuchh nahi karna`,
      '1 pankti hum khud jaanch rahe hain — iske liye aapko kuchh nahi karna',
      '0 panktiyan hum khud jaanch rahe hain — inke liye aapko kuchh nahi karna',
    ),
  correctPageAndSend: 'Oopar ki baatein panne par theek karke yahi panna dobara bhejein',
  checkedAfterBillAndUs:
    'Bill darj hone aur hamari jaanch ke baad yeh panna apne aap phir jaancha jaayega — dobara bhejne ki zaroorat nahi',
  checkedAfterBill: 'Bill darj hone ke baad yeh panna apne aap phir jaancha jaayega — dobara bhejne ki zaroorat nahi',
  checkedAfterUs: 'Hamari jaanch ke baad yeh panna apne aap phir jaancha jaayega — dobara bhejne ki zaroorat nahi',
  sendPageAfterBill: 'Bill darj hone ke baad yahi panna dobara bhejein',
  rowWithinSentence: (row) => `pankti ${row}`,
  // The rows stand directly before "wala panna", so the phrase passed in must read well there.
  // That is why earlierRows ends in "panktiyon", unlike rowsBefore, which ends in "panktiyan".
  samePageAgain: (pageFact, rows) =>
    `${pageFact} — yahi panna dobara aaya aur beech mein koi panna darj nahi hua. Agar yahi parche ka pehla panna hai to maalik se baat karein; warna ${rows} wala panna bhejein`,
  earlierRows: 'pehle ki panktiyon',
  // The verb agrees with the number of rows: "dikhti" for one, "dikhtin" for several. The word
  // "haan" is a marker passed by notRecordedText and not shown to anyone; if it changed in one
  // place alone, a single row would silently get the plural verb.
  pageBlocked: (pageFact, rows, oneRow) =>
    `${pageFact}, par kisi darj panne mein ${rows} nahi ${oneRow === 'haan' ? 'dikhti' : 'dikhtin'}, aur pichhla panna darj ho chuka hai — yeh panna group se darj nahi ho sakta; maalik se baat karein`,
  // Used as the subject of pageBlocked, hence the plain plural "panktiyan". The number is the row
  // before the first missing one.
  rowsAfter: (row) => `pankti ${row} ke baad ki panktiyan`,
  rowsBefore: 'isse pehle ki panktiyan',
  otherSalesOnHold:
    'Doosri bikri abhi darj nahi hui; jo panne darj hain, woh waise hi hain. Sahi panne aakhri panne ke 30 minute baad dobara bhejein.',
  writeDateAndResend: 'Sahi taareekh saaf likhkar poora set dobara bhejein.',
  readingPending: 'Padhna baaki',
  alreadyRecorded: 'Pehle se darj',
  // The noun stays "pankti" before a range as before a single row, so "pankti 5–9" needs no
  // plural.
  rowsWithinSentence: (from, to) => `pankti ${from}–${to}`,
  rowsNotRecorded: 'Is panne ki kuchh panktiyan darj nahi huin.',
  dateUnread: (found) => `Panne ki taareekh nahi padhi gayi: «${found}»`,
  dayClosed: (date) => `${date} ka din band ho chuka hai`,
  dayRecorded: (date) => `${date} ki bikri pehle se darj hai`,
  otherShop: (found, group) => `Panne par dukaan «${found}» hai, par yeh «${group}» ka group hai`,
  // Covers both directions of the mix-up between beer and other pages; only the option to choose
  // tells them apart.
  readAsOtherKind: (option) => `Yeh panna doosri tarah ka padha gaya — «${option}» chunkar yahi panna dobara bhejein`,
  fieldsUnread: (row, fields) => `${row}: saaf nahi padha gaya — ${fields}`,
  rateNotListed: (row) => `${row}: is maal ka rate hamari suchi mein nahi hai`,
  total: 'Total',
  sale: 'Sale',
  rate: 'Rate',
  amount: 'Amount',
  closing: 'Closing',
  enterBill: 'Kharid bill darj karein',
  enterBillFor: (date) => `${date} ka kharid bill daalein`,
  isRegisterPage: 'Yeh register ka panna hai',
  isPurchaseBill: 'Yeh kharid ka bill hai',
  leaveIt: 'Ise rehne dein',
} satisfies SameAs<typeof en>
