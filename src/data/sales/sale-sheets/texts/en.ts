/*
 * Holds the English words of the sale-sheet pages as one object of plain strings and small
 * functions that put names and numbers into a sentence. The object's type is what texts/index.ts
 * hands to textArea, and panktiWajah in sheetRows.ts takes its reasons for yellow rows from here.
 * Functions that depend on a count leave the choice of wording to plural, which gets the count,
 * the general form, the form for one and in some cases a form for none.
 */
import { plural } from '#l10n/texts.ts'

/**
 * A key is part of a contract: SheetWords in sheetRows.ts is derived from this object's type, so
 * renaming saleOverStock, checkThisRow or another reason breaks panktiWajah too.
 */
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
  // No form for none is given here, unlike in rowsToCheck below, so a count of 0 has no wording of
  // its own.
  photos: (count: number) => plural(count, `${count} photos`, '1 photo'),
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
  // The limits 5 and 10 are part of the sentence and only the names of the sets are passed in, so
  // a changed limit must be changed here as well.
  pageLimits: (firstSet: string, secondSet: string) => `${firstSet}: up to 5 pages · ${secondSet}: up to 10 pages`,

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
  readBeforeSending: 'Read the pages again before sending.',
  // Both values arrive as finished text: '5 March' and '2, 3' give '5 March pages 2, 3 could not
  // be read'.
  pagesNotRead: (date: string, pages: string) => `${date} pages ${pages} could not be read`,
  sendThosePages: 'Send those pages again',
  teamWillGetInTouch: 'Our team will get in touch with you',

  // Photos that could not be read
  serverRefusedPhoto: 'The server would not take this photo — tap Retry, or take the photo again.',

  // Kinds of page
  beerAndWine: 'Beer & wine',

  // What was read
  wholeRegister: (summary: string) => `Whole register: ${summary}`,
  workedOutAmount: 'Worked out as Sale × Rate — no Amount on the page',
  rowsToCheck: (n: number) => plural(n, `${n} rows to check`, '1 row to check', '0 rows to check'),
  // The form for none changes the message: 3 gives 'Check 3 yellow rows first', while 0 gives 'All
  // rows checked' and no longer asks for anything.
  yellowRowsFirst: (rows: number) =>
    plural(rows, `Check ${rows} yellow rows first`, 'Check 1 yellow row first', 'All rows checked'),
  sheetsAwaitingApproval: (sheets: number) =>
    plural(
      sheets,
      `${sheets} sale sheets awaiting approval`,
      '1 sale sheet awaiting approval',
      '0 sale sheets awaiting approval',
    ),
  entries: (count: number) => plural(count, `${count} entries`, '1 entry'),

  // Checking rows
  saleOverStock: 'Sale is more than stock',
  checkThisRow: 'Please check this row',
  count: 'Count',
  correctAsItIs: 'Correct as it is',
  valueIsCorrect: (value: number) => `${value} is correct`,
  // Takes text where valueIsCorrect takes a number, so the caller decides how the value is
  // written.
  makeItValue: (value: string) => `Make it ${value}`,
  stockAndSold: (stock: string, sold: string) => `stock ${stock} · sold ${sold}`,
  labelNeedsChecking: (label: string) => `${label}: needs checking`,
  linesOfPage: (page: string, lines: string) => `page ${page}: lines ${lines}`,
  rateDoesNotMatch: 'Rate does not match',
  rowTwice: 'This row seems to be there twice',
  itemsLookAlike: 'Two items look alike',
  itemNotListed: 'This item is not in the list',
  notSureOfReading: 'Not sure this was read right',
  countTooHigh: 'Count looks too high',
  countTooLow: 'Count looks too low',

  // Why a row was held
  stockLine: (row: string, previous: number, received: number, sold: number, expected: number, written: number) =>
    `${row}: previous ${previous} + received ${received} − sold ${sold} = ${expected}, remaining written ${written}`,

  // What became of the sheet
  alreadyApproved: "Already approved; changes now go through the owner's correction",
  rowsNotReviewed: 'Some rows are not checked yet — see below',
  saleExceedsStock: 'Sale is more than stock — see the red rows below',
  couldNotApprove: 'Could not approve — please check again',

  // Sheets to print, and shops whose stock isn't set up
  sheetToPrint: 'Sale sheet to print',
  sheetNotFound: 'This sale sheet was not found',
  shopsSheetToPrint: "Your shop's sale sheet, ready to print",
}
