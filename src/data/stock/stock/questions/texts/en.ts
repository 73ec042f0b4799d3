/**
 * English wording of the questions about a register page, and the type that the other languages
 * are checked against. A `page` may be "?" at run time, so it may only be put into text, not
 * counted with.
 */
export default {
  pageAndRow: (page: number, row: number) => `Page ${page}, row ${row}`,
  // Nothing is added up here: "12", "5", "4", "13" and "10" give "Opening 12 + Receipt 5 − Sale 4
  // = 13, Closing 10 is written".
  openingToClosing: (
    rowRef: string,
    opening: string,
    receipt: string,
    sale: string,
    expected: string,
    closing: string,
  ) => `${rowRef}: Opening ${opening} + Receipt ${receipt} − Sale ${sale} = ${expected}, Closing ${closing} is written`,
  closingUnclear: (rowRef: string) => `${rowRef}: the Closing cannot be read clearly`,
  itemUnclear: (rowRef: string, item: string) => `${rowRef}: it is not clear which item «${item}» is`,
  pageTooOld: (page: number, date: string) =>
    `Page ${page}: the register's date is ${date}, more than 7 days old — send today's page`,
  pageWithoutDate: (page: number) => `Page ${page}: no date seen — send the whole page with the date`,
  pagePhotoUnclear: (page: number) => `Page ${page}: the photo is not clear — send it again`,
  sendAnswers: 'Send the answers or a clear photo in this group',
}
