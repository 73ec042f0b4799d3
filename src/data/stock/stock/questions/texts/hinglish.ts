/*
 * Hindi wording of the register questions in Latin letters, bound to the shape of the English
 * texts by `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageAndRow: (page, row) => `Panna ${page}, pankti ${row}`,
  // `expected` is what the first three amounts should come to, and `closing` is what was found on
  // the page; swapped, the sentence would blame the wrong figure.
  openingToClosing: (rowRef, opening, receipt, sale, expected, closing) =>
    `${rowRef}: Opening ${opening} + Receipt ${receipt} − Sale ${sale} = ${expected} hota hai, Closing ${closing} likha hai`,
  closingUnclear: (rowRef) => `${rowRef}: Closing saaf nahi padha ja raha`,
  itemUnclear: (rowRef, item) => `${rowRef}: «${item}» kaun-sa maal hai, saaf nahi`,
  pageTooOld: (page, date) => `Panna ${page}: register ki taareekh ${date} hai, 7 din se purani — aaj ka panna bhejein`,
  pageWithoutDate: (page) => `Panna ${page}: taareekh nahi dikhi — taareekh wala poora panna bhejein`,
  pagePhotoUnclear: (page) => `Panna ${page}: photo saaf nahi — dobara bhejein`,
  sendAnswers: 'Inka jawab ya saaf photo isi group mein bhejein',
} satisfies SameAs<typeof en>
