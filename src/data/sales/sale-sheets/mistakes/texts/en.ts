/*
 * Holds the English sentences for what is wrong with a page and what to do about it. Most
 * functions receive values that are already formatted or are themselves pieces of a sentence, and
 * just put them in place; counts come as numbers where a singular or plural must be chosen. The
 * type of this object is the pattern for the other languages, so a key added or changed here has
 * to be matched in them.
 */
import { plural } from '#l10n/texts.ts'

export default {
  futureDate: (date: string) => `The sheet is dated ${date}, which has not come yet`,
  // The bottles come twice: quantity is the formatted text to show, such as "1,200", and
  // bottleCount is the same number, used to choose between "bottle" and "bottles".
  billMissing: (date: string, quantity: string, bottleCount: number, itemCount: number) =>
    `Enter the purchase bill for ${date} — the page shows ${quantity} ${plural(bottleCount, 'bottles', 'bottle')} received in ${plural(itemCount, `${itemCount} items`, '1 item', '0 items')}, but that day's bill is not entered`,
  // The option is the label of the choice to pick, quoted in «» so that it stands out from the
  // sentence.
  readAsBeerSheet: (ml: number, option: string) =>
    `This is a ${ml} ML sheet, but it was read as a beer sheet, so none of its items were found — choose «${option}» (without «beer» in the caption) and send this same sheet again`,
  itemNotInOurList: (row: string) => `${row}: this item is not in our list`,
  itemTwice: (row: string) => `${row}: this item is written twice on the sheet`,
  itemInOtherRow: (row: string, otherRow: string) => `${row}: this item is also written in row ${otherRow}`,
  // The last argument, here and in the sentences like it, is a finished clause such as "the sheet
  // shows 1,100". It follows a comma, so it must begin in lower case and carry no full stop.
  rateInOurList: (row: string, rate: string, rest: string) => `${row}: the rate in our list is ${rate}, ${rest}`,
  // The words in brackets are true of the opening stock alone, so this sentence doesn't suit other
  // fields even though the field is an argument.
  byOurBooks: (row: string, field: string, value: string, rest: string) =>
    `${row}: by our books ${field} is ${value} (the previous day's closing stock), ${rest}`,
  // Here sold is a whole clause, "the sheet shows Sale 30", which is why no verb stands around it.
  // In soldMoreThanStock it is a bare number.
  onlySoMuchStock: (rowRef: string, sold: string, stock: string) =>
    `${rowRef}: ${sold}, but the stock had only ${stock}`,
  soldMoreThanStock: (row: string, sold: string, stock: string) =>
    `${row}: the sale is written as ${sold}, but the stock had only ${stock}`,
  totalOfAllPages: (written: string, sum: string, rest: string) =>
    `Bottom total (${written}): the rows of all pages add up to ${sum}, ${rest}`,
  totalOfPage: (written: string, sum: string, rest: string) =>
    `Bottom total (${written}): the rows add up to ${sum}, ${rest}`,
  beerPageOrNot:
    'We could not tell whether this is the beer page or another page. Send it again with the top of the page in the photo.',
  // The sum arrives as text with its sign, for example "8 × 150", and value is its correct result,
  // not what the sheet shows.
  equals: (row: string, sum: string, value: string, rest: string) => `${row}: ${sum} = ${value}, ${rest}`,
  shouldBe: (row: string, field: string, value: string, rest: string) => `${row}: ${field} should be ${value}, ${rest}`,
  opening: 'Opening',
  // The first argument may already be several names joined by commas, so "Opening, Sale" and
  // "Rate" give "Opening, Sale and Rate".
  bothOf: (first: string, second: string) => `${first} and ${second}`,
  correctAndSendAgain: 'Correct these and send the whole page again',
  whatToDo: 'What you need to do:',
  // The forms are passed as many, one and none. The singular needs its own full sentence because
  // "these" changes to "it" at the end.
  linesWeCheck: (count: number) =>
    plural(
      count,
      `${count} lines we are checking ourselves — nothing for you to do for these`,
      '1 line we are checking ourselves — nothing for you to do for it',
      '0 lines we are checking ourselves — nothing for you to do for these',
    ),
  correctPageAndSend: 'Correct the things above on the page and send the same page again',
  checkedAfterBillAndUs:
    'Once the bill is entered and our check is done, this page will be checked again by itself — no need to send it again',
  checkedAfterBill: 'Once the bill is entered, this page will be checked again by itself — no need to send it again',
  checkedAfterUs: 'Once our check is done, this page will be checked again by itself — no need to send it again',
  sendPageAfterBill: 'Send this same page again after the bill is entered',
  // Lower case because it lands in the middle of a sentence, as in "no recorded page has row 9".
  rowWithinSentence: (row: string) => `row ${row}`,
  // The first argument is an opening clause such as "This page starts at row 10", and the second
  // names the missing rows, such as "rows 5–9" or the vaguer "the earlier rows".
  samePageAgain: (pageFact: string, rows: string) =>
    `${pageFact} — this same page came again and no page was recorded in between. If this is the sheet's first page, talk to the owner; otherwise send the page with ${rows}`,
  earlierRows: 'the earlier rows',
  // The last argument makes no difference in English. It is kept because all languages share one
  // list of arguments, and Hinglish needs it for the form of the verb.
  pageBlocked: (pageFact: string, rows: string, _oneRow: string) =>
    `${pageFact}, but no recorded page has ${rows}, and the earlier page was already recorded — this page cannot be recorded from the group; talk to the owner`,
  // Takes the last row before the gap, not the first missing one: if row 5 is the first missing,
  // the argument is 4.
  rowsAfter: (row: number) => `the rows after row ${row}`,
  rowsBefore: 'the rows before it',
  otherSalesOnHold:
    'Other sales are on hold; recorded pages are unchanged. Resend the correct pages more than 30 minutes after the last page.',
  writeDateAndResend: 'Write the correct date clearly and resend the whole set.',
  readingPending: 'Reading pending',
  alreadyRecorded: 'Already recorded',
  // For a real range only; when both ends are the same row the caller uses rowWithinSentence
  // instead.
  rowsWithinSentence: (from: number, to: number) => `rows ${from}–${to}`,
  rowsNotRecorded: 'Some rows of this page were not recorded.',
  // Repeats the text as it was found, in quotes, since no date could be made of it.
  dateUnread: (found: string) => `The date on the page can't be read: «${found}»`,
  dayClosed: (date: string) => `The day ${date} is already closed`,
  dayRecorded: (date: string) => `The sale of ${date} is already recorded`,
  otherShop: (found: string, group: string) =>
    `The page names the shop «${found}», but this is the group of «${group}»`,
  readAsOtherKind: (option: string) =>
    `This page was read as another kind — choose «${option}» and send the same page again`,
  fieldsUnread: (row: string, fields: string) => `${row}: can't be read clearly — ${fields}`,
  rateNotListed: (row: string) => `${row}: our list has no rate for this item`,
  total: 'Total',
  sale: 'Sale',
  rate: 'Rate',
  amount: 'Amount',
  closing: 'Closing',
  enterBill: 'Enter a purchase bill',
  enterBillFor: (date: string) => `Enter the bill for ${date}`,
  isRegisterPage: 'It is a register page',
  isPurchaseBill: 'It is a purchase bill',
  leaveIt: 'Leave it',
}
