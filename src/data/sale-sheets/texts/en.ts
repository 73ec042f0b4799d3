/*
 * Holds the English wording for photographing, sending, reading, checking and recording sale
 * sheets. Plain entries are finished texts, and the functions put values into a sentence without
 * working anything out. Longer messages can be put together from smaller entries: parameters such
 * as `rest`, `pageFact` and `rows` take a piece that is already worded, so capitals, commas and
 * full stops must fit on both sides of the joint. Where a word depends on a number, `plural`
 * chooses among the wordings it is given.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // Taking and choosing photos
  takeFirstPage: 'Take a photo of the first page',
  takePhoto: 'Take a photo',
  takePhotoWithCamera: 'Take a photo with the camera',
  takeOrChoosePhotos: 'Take a photo or choose saved photos',
  choosePhotos: 'Choose photos',
  upToFivePhotos: 'Up to 5 photos',
  preparingPhotos: 'Preparing photos…',
  retakePhoto: 'Retake photo',
  takeItAgain: 'Take it again',
  scan: 'Scan (straightens edges, several pages)',
  scanFailed: "Couldn't scan — try again",
  pdfOrFile: 'PDF / file',
  fileDidNotOpen: 'The file could not be opened — try again',
  photoNotShown: 'The photo could not be shown — pick it again',
  photoDidNotOpen: 'Could not open photo',
  photoDidNotOpenTryAgain: 'Could not open the photo. Try again.',
  sourceImages: 'Source images',
  photos: (count: number) => `${count} photos`,
  addPage: 'Add a page',
  removePage: 'Remove this page',
  discardPhotos: 'Discard these photos?',
  discard: 'Discard',
  keep: 'Keep',
  goBack: 'Go back?',
  keepWorking: 'Keep working',
  shareOrSave: 'Share / save',
  print: 'Print',

  // Pages and sets
  tapSet: 'Tap the set this page belongs to, and it is added there',
  continuedPage: 'This page is a continued page',
  startsAtRow: (row: number) => `This page starts at row ${row}`,
  // The limits of 5 and 10 pages are part of the text and only the names of the sets vary, so a
  // changed limit has to be written here too.
  pageLimits: (firstSet: string, secondSet: string) => `${firstSet}: up to 5 pages · ${secondSet}: up to 10 pages`,
  pageOfDay: (day: string) => `The page of ${day}`,
  sizePageOfDay: (day: string, size: number) => `The ${size} ML page of ${day}`,
  // `page` opens the sentence, so it needs its capital: 'Page 2' gives "Page 2 is correct and has
  // been kept".
  setIncomplete: (page: string) =>
    `${page} is correct and has been kept — the set is incomplete: send the page with the GRAND TOTAL (the total written on it), then the whole set will be recorded together`,

  // Sending and reading
  readRegister: 'Read the register',
  submitRegister: 'Submit register',
  registerSubmitted: 'Register submitted ✓',
  waitingToRead: 'Waiting to read your register…',
  readingInBackground:
    "We're reading it in the background. Our executive will connect with you step by step to set up your stock correctly.",
  readingContinues: 'Reading continues. You can return later; the result will be saved.',
  registerNotRead: 'Could not read the register. Try clearer photos.',
  checking: 'Checking…',
  willBeSentAnyway: 'Will be sent anyway',
  sendingPages: (date: string) => `Sending ${date} pages…`,
  // The progress comes ready worded and only gets its brackets here: '2/5' reads "Reading the sale
  // sheet (2/5)…".
  readingSheet: (progress: string) => `Reading the sale sheet (${progress})…`,
  readingPending: 'Reading pending',
  readBeforeSending: 'Read the pages again before sending.',
  // `pages` is a finished list, not a count: '5 May' and '2, 3' read "5 May pages 2, 3 could not
  // be read".
  pagesNotRead: (date: string, pages: string) => `${date} pages ${pages} could not be read`,
  sendThosePages: 'Send those pages again',
  alreadyRecorded: 'Already recorded',
  teamWillGetInTouch: 'Our team will get in touch with you',

  // Photos that could not be read
  nothingRead: 'Nothing on the sheet could be read — send a clear photo again',
  tookTooLong: 'Reading took too long — send it again',
  photoNotOpened: 'The photo could not be opened — send it again',
  photoNotReadable: 'This photo could not be read — send a JPG or PNG photo again',
  serverRefusedPhoto: 'The server would not take this photo — tap Retry, or take the photo again.',
  hardlyAnyWriting: 'This photo has hardly any writing — send a clear photo of the page.',
  notSaleSheet: 'This does not look like a sale sheet.',

  // Kinds of page
  page: 'page',
  beerPage: 'beer page',
  // Like the two names above, it has no article and no capital at its start, so that it fits
  // behind "Read the": '750' there gives "Read the 750 ML page of …".
  sizePage: (ml: string) => `${ml} ML page`,
  beerAndWine: 'Beer & wine',
  isRegisterPage: 'It is a register page',
  isPurchaseBill: 'It is a purchase bill',
  leaveIt: 'Leave it',
  typeIsGuess: (page: string) => `${page} — the type is a guess; tell us if it is wrong`,
  beerPageOrNot:
    'We could not tell whether this is the beer page or another page. Send it again with the top of the page in the photo.',

  // What was read
  readPageOfDate: (page: string, date: string, details: string) => `Read the ${page} of ${date}: ${details}`,
  // Takes the same page and details as the entry above, so a caller only has to choose by whether
  // a date was read.
  readPageWithoutDate: (page: string, details: string) => `Read the ${page} (date not read): ${details}`,
  wholeRegister: (summary: string) => `Whole register: ${summary}`,
  workedOutAmount: 'Worked out as Sale × Rate — no Amount on the page',
  // `plural` gets its wordings in the order many, one, none. All are strings, so nothing but their
  // order tells them apart.
  lines: (count: number) => plural(count, `${count} lines`, '1 line', '0 lines'),
  linesWeCheck: (count: number) =>
    plural(
      count,
      `${count} lines we are checking ourselves — nothing for you to do for these`,
      '1 line we are checking ourselves — nothing for you to do for it',
      '0 lines we are checking ourselves — nothing for you to do for these',
    ),
  // The number shown is `quantity`; `bottleCount` only chooses the word. Both must mean the same
  // amount: '1' with 1 gives "1 bottle", '12' with 12 gives "12 bottles".
  bottles: (quantity: string, bottleCount: number) =>
    plural(bottleCount, `${quantity} bottles`, `${quantity} bottle`, `${quantity} bottles`),
  rowsToCheck: (n: number) => plural(n, `${n} rows to check`, '1 row to check', '0 rows to check'),
  // None left is worded as being done, not as "0 yellow rows". A caller that doesn't know the
  // number yet must therefore not pass 0.
  yellowRowsFirst: (rows: number) =>
    plural(rows, `Check ${rows} yellow rows first`, 'Check 1 yellow row first', 'All rows checked'),
  sheetsAwaitingApproval: (sheets: number) =>
    plural(
      sheets,
      `${sheets} sale sheets awaiting approval`,
      '1 sale sheet awaiting approval',
      '0 sale sheets awaiting approval',
    ),
  entries: (count: number) => `${count} entries`,
  itemsReadNoneEntered: (count: string) => `Items read: ${count} — none could be entered`,

  // Checking rows
  saleOverStock: 'Sale is more than stock',
  checkThisRow: 'Please check this row',
  count: 'Count',
  correctAsItIs: 'Correct as it is',
  valueIsCorrect: (value: number) => `${value} is correct`,
  makeItValue: (value: string) => `Make it ${value}`,
  stockAndSold: (stock: string, sold: string) => `stock ${stock} · sold ${sold}`,
  opening: 'Opening',
  somethingNeedsChecking: 'Something on this sheet needs checking',
  labelNeedsChecking: (label: string) => `${label}: needs checking`,
  // Small letters, for the middle of a sentence: '4' gives "row 4", while `numberedRow` opens a
  // line with "Row 4 · ".
  rowWithinSentence: (row: string) => `row ${row}`,
  pageAndRow: (page: number, row: number) => `Page ${page}, row ${row}`,
  numberedRow: (number: string, item: string) => `Row ${number} · ${item}`,
  aRow: 'A row',
  thisPage: 'This page',
  linesOfPage: (page: string, lines: string) => `page ${page}: lines ${lines}`,
  pageWithRows: (page: string, firstRow: number, lastRow: number) => `${page} (rows ${firstRow}–${lastRow})`,
  // `count` is what the list leaves out, not its length: with 3 of 8 items shown, 5 gives "+5
  // more".
  andMore: (count: number) => `+${count} more`,
  bothOf: (first: string, second: string) => `${first} and ${second}`,
  rateDoesNotMatch: 'Rate does not match',
  rowTwice: 'This row seems to be there twice',
  itemsLookAlike: 'Two items look alike',
  itemNotListed: 'This item is not in the list',
  notSureOfReading: 'Not sure this was read right',
  countTooHigh: 'Count looks too high',
  countTooLow: 'Count looks too low',

  // Why a row was held
  rowNeedsChecking: (row: string) => `${row}: this row needs checking`,
  // `sold` is a bare amount here, since the words around it are supplied: 'Row 3', '12' and '10'
  // read "Row 3: the sale is written as 12, but the stock had only 10".
  soldMoreThanStock: (row: string, sold: string, stock: string) =>
    `${row}: the sale is written as ${sold}, but the stock had only ${stock}`,
  // Here nothing introduces `sold`, so it has to be a clause of its own, such as 'the sheet shows
  // 12'. A bare '12' would leave the reader guessing what was counted.
  onlySoMuchStock: (rowRef: string, sold: string, stock: string) =>
    `${rowRef}: ${sold}, but the stock had only ${stock}`,
  // `rest` ends the sentence. With `sheetShows('30')` it reads "Row 4: 24 came in that day by
  // bill, pass and transfer; the sheet shows 30".
  receivedByPapers: (row: string, received: string, rest: string) =>
    `${row}: ${received} came in that day by bill, pass and transfer; ${rest}`,
  receivedWithoutPapers: (row: string, received: string) =>
    `${row}: the sheet shows ${received} received, but no purchase bill, gate pass or transfer is entered for that day. Send the bill first.`,
  // The brackets say where the value comes from, so this fits only a figure that carries on the
  // previous day's closing stock, not a sale or a rate.
  byOurBooks: (row: string, field: string, value: string, rest: string) =>
    `${row}: by our books ${field} is ${value} (the previous day's closing stock), ${rest}`,
  rateInOurList: (row: string, rate: string, rest: string) => `${row}: the rate in our list is ${rate}, ${rest}`,
  itemTwice: (row: string) => `${row}: this item is written twice on the sheet`,
  itemInOtherRow: (row: string, otherRow: string) => `${row}: this item is also written in row ${otherRow}`,
  itemNotInOurList: (row: string) => `${row}: this item is not in our list`,
  // Nothing is added up here: `expected` must arrive as previous + received − sold. 10, 24, 9, 25
  // and 20 read "previous 10 + received 24 − sold 9 = 25, remaining written 20". Five numbers in a
  // row are easily swapped without a type error.
  stockLine: (row: string, previous: number, received: number, sold: number, expected: number, written: number) =>
    `${row}: previous ${previous} + received ${received} − sold ${sold} = ${expected}, remaining written ${written}`,
  // The same sum under the names of the columns, with amounts that are already text and are placed
  // as they come. `expected` is the worked-out figure, `closing` the one on the sheet.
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
  // This and the next two are clauses without capital or full stop, made to stand as `rest`:
  // `shouldBe('Row 2', 'Closing', '14', sheetShows('12'))` gives "Row 2: Closing should be 14, the
  // sheet shows 12".
  fieldNotWritten: (field: string) => `no ${field} is written on the sheet`,
  sheetShowsField: (field: string, value: string) => `the sheet shows ${field} ${value}`,
  sheetShows: (value: string) => `the sheet shows ${value}`,
  shouldBe: (row: string, field: string, value: string, rest: string) => `${row}: ${field} should be ${value}, ${rest}`,
  // `sum` is the left side, already spelled out: '10 + 4' and '14' give "10 + 4 = 14", followed by
  // `rest`.
  equals: (row: string, sum: string, value: string, rest: string) => `${row}: ${sum} = ${value}, ${rest}`,

  // Totals and dates of the whole sheet
  totalOfAllPages: (written: string, sum: string, rest: string) =>
    `Bottom total (${written}): the rows of all pages add up to ${sum}, ${rest}`,
  // For the rows of one page, where the entry above speaks of all pages. `written` is the figure
  // on the sheet and `sum` what the rows give; swapped, the message would tell the reverse.
  totalOfPage: (written: string, sum: string, rest: string) =>
    `Bottom total (${written}): the rows add up to ${sum}, ${rest}`,
  futureDate: (date: string) => `The sheet is dated ${date}, which has not come yet`,
  dateUnclear: 'Date unclear',
  datesNotClear: 'The dates on these pages are not clear:',
  writeDateAndResend: 'Write the correct date clearly and resend the whole set.',
  otherSalesOnHold:
    'Other sales are on hold; recorded pages are unchanged. Resend the correct pages more than 30 minutes after the last page.',
  pagePhotoUnclear: (page: number) => `Page ${page}: the photo is not clear — send it again`,
  pageWithoutDate: (page: number) => `Page ${page}: no date seen — send the whole page with the date`,
  // The 7 days are only words here, and whether a page is too old is decided by the caller. A
  // changed limit has to be changed in this text as well.
  pageTooOld: (page: number, date: string) =>
    `Page ${page}: the register's date is ${date}, more than 7 days old — send today's page`,

  // What became of the sheet
  notRecordedMistakes: (date: string) => `The sale sheet for ${date} was not recorded — it has these mistakes:`,
  // `option` is quoted as something to pick, so it must be the very label that people see among
  // the choices.
  readAsBeerSheet: (ml: number, option: string) =>
    `This is a ${ml} ML sheet, but it was read as a beer sheet, so none of its items were found — choose «${option}» (without «beer» in the caption) and send this same sheet again`,
  correctAndSendAgain: 'Correct these and send the whole page again',
  alreadyApproved: "Already approved; changes now go through the owner's correction",
  // The last dot is part of the text, so `rest` can't be empty without leaving it dangling.
  // `cashAndUpi('900', '300')` fits: "… 40 bottles · Cash 900 · UPI 300".
  saleRecorded: (date: string, items: string, bottles: string, rest: string) =>
    `Sale recorded for ${date}: ${items} items · ${bottles} bottles · ${rest}`,
  noSalesWritten: (date: string) => `Sheet checked for ${date}: no sales written on it.`,
  openedForCorrection: (from: string) => `↺ Opened for correction · ${from}`,
  openedForCorrectionTo: (from: string, to: string) => `↺ Opened for correction · ${from} to ${to}`,
  sentBack: (detail: string, itemCount: string) => `✗ Sent back · ${detail} · items: ${itemCount}`,
  reason: (reason: string) => `Reason: ${reason}`,
  stockNotConfirmed: 'Stock check: these were not confirmed —',
  // This and the next two begin with small letters, as they can follow the heading above, which
  // ends in a dash. `items` is a finished list of names.
  noStock: (items: string) => `no stock: ${items}`,
  notInList: (count: string, items: string) => `not in the list (${count}): ${items}`,
  toCheck: (items: string) => `to check: ${items}`,
  sendAnswers: 'Send the answers or a clear photo in this group',

  // Cash and UPI of the sheet
  cashAndUpi: (cash: string, upi: string) => `Cash ${cash} · UPI ${upi}`,
  matchedByTotal: 'Matched by the total',
  confirmed: 'Confirmed',
  cashUnconfirmed: 'Cash and UPI separated; cash is unconfirmed until N.C. and the remaining amount are clearly read.',
  summaryAwaitsSale: 'Summary kept; matching will happen when the sale’s cash is recorded.',
  summaryAwaitsDay: 'Summary kept; cash and UPI will be matched when all sales for that day arrive.',

  // Missing purchase bill
  enterBillFor: (date: string) => `Enter the bill for ${date}`,
  // `quantity` is shown while `bottleCount` only chooses the word, so both must agree. '5 May',
  // '24', 24 and 2 give "24 bottles received in 2 items". The number of items needs no text of its
  // own, as `plural` gets it within the wording.
  billMissing: (date: string, quantity: string, bottleCount: number, itemCount: number) =>
    `Enter the purchase bill for ${date} — the page shows ${quantity} ${plural(bottleCount, 'bottles', 'bottle')} received in ${plural(itemCount, `${itemCount} items`, '1 item', '0 items')}, but that day's bill is not entered`,
  whatToDo: 'What you need to do:',
  sendPageAfterBill: 'Send this same page again after the bill is entered',
  checkedAfterBillAndUs:
    'Once the bill is entered and our check is done, this page will be checked again by itself — no need to send it again',
  checkedAfterBill: 'Once the bill is entered, this page will be checked again by itself — no need to send it again',
  checkedAfterUs: 'Once our check is done, this page will be checked again by itself — no need to send it again',
  correctPageAndSend: 'Correct the things above on the page and send the same page again',

  // Pages out of order
  isContinuedPage: (date: string) => `The page of ${date} is a continued page`,
  // This and the entry above give a fact without a full stop, which the messages below take as
  // `pageFact` and carry on with "and", a comma or a dash.
  pageStartsAtRow: (date: string, row: number) => `The page of ${date} starts at row ${row}`,
  // Worded with its article so that it fits behind "the page with" or "no recorded page has". The
  // two texts below do the same where no row number is named.
  rowsAfter: (row: number) => `the rows after row ${row}`,
  rowsBefore: 'the rows before it',
  earlierRows: 'the earlier rows',
  pageWithRowRange: (firstRow: number, lastRow: number) => `the page with rows ${firstRow}–${lastRow}`,
  // For a single row, where the range above would read "rows 20–20".
  pageWithRow: (row: number) => `the page with row ${row}`,
  pageBefore: 'the page before it',
  // `row` is the last row that is recorded, not the first of this page, since that is the number
  // that couldn't be read.
  firstRowNotRead: (pageFact: string, row: number) =>
    `${pageFact} and rows up to ${row} are recorded, but this page's first row number was not read — if a page in between is left, send it first, then this page again in a clear photo`,
  // With `pageStartsAtRow('5 May', 21)` and `pageWithRowRange(1, 20)` it reads "The page of 5 May
  // starts at row 21, but the page with rows 1–20 is not recorded yet". The order to send matters:
  // the missing page first, then this one.
  earlierPageMissing: (pageFact: string, missingPage: string) =>
    `${pageFact}, but ${missingPage} is not recorded yet — send that page first, then this page again`,
  // Names two ways on, because a repeated page may be the first of its sheet, and then there is no
  // earlier page to send.
  samePageAgain: (pageFact: string, rows: string) =>
    `${pageFact} — this same page came again and no page was recorded in between. If this is the sheet's first page, talk to the owner; otherwise send the page with ${rows}`,
  // Unlike the two messages above, this one asks for no other page: the earlier page is already
  // recorded, so sending it again wouldn't help and only the owner is left to ask.
  pageBlocked: (pageFact: string, rows: string, _oneRow: string) =>
    `${pageFact}, but no recorded page has ${rows}, and the earlier page was already recorded — this page cannot be recorded from the group; talk to the owner`,

  // Sheets to print, and shops whose stock isn't set up
  sheetToPrint: 'Sale sheet to print',
  sheetNotFound: 'This sale sheet was not found',
  sheetReadyToPrint: "Your shop's sale sheet is ready to print.",
  shopsSheetToPrint: "Your shop's sale sheet, ready to print",
  pagesAreWithTeam:
    "Your register pages are with the Brevanto team's check. You can send sale sheets once your stock is set up.",
  stockBeingSetUp: 'The stock is being set up; you can send the sale sheet as soon as it is ready.',
}
