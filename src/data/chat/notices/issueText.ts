/*
 * Turns a problem, a JSON record with an `issue_code`, into a sentence built from the texts in
 * `w`. `issueExplanation` finds a builder for the code in a table; a builder that lacks a value it
 * needs gives undefined, and a general sentence about the row takes its place. The builders that
 * compare numbers first say what is expected, then what stands on the sheet, and share `worked`
 * and `filledValue` for this. Rows of the stock register go through `rowIssueText`, which has its
 * own table of codes. No state is kept between calls.
 */
import { asNumber, readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import { purchaseTexts } from '#data/purchases/texts/index.ts'
import { stockTexts } from '#data/stock/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dotted, type NoticeWords, nonEmptyText, objectOrEmpty } from './NoticeWords.ts'
import { notRecordedText, pagesDateSummary } from './pageTexts.ts'

type Problem = JsonObject
type Explain = (problem: Problem, w: NoticeWords) => string | undefined

/** What the desk says about one thing on a page: always a whole sentence. */
export function issueExplanation(problem: Problem, w: NoticeWords): string {
  // A missing code becomes the string 'undefined', which has no entry and so ends in the general
  // sentence. `Object.hasOwn` keeps a code like 'toString' from reaching an inherited function.
  const code = String(problem.issue_code)
  const text = Object.hasOwn(explanations, code) ? explanations[code]!(problem, w) : undefined
  // Tested for truth, not for undefined, so that an empty string from a builder also falls through
  // to the general sentence.
  if (text) return text
  const row = rowLabel(problem, w)
  return row ? w.sheets.rowNeedsChecking(row) : w.sheets.somethingNeedsChecking
}

/**
 * A builder returns undefined when its sentence would have a gap. Many end in `value && sentence`,
 * which passes a missing value straight on to the fallback in `issueExplanation`.
 */
const explanations: Readonly<Record<string, Explain>> = {
  date_set_mismatch: ({ params }, w) => pagesDateSummary(objectOrEmpty(params), w),
  date_unread: ({ found }, w) => {
    const read = nonEmptyText(found)
    return read ? w.notices.dateUnread(read) : w.configText('message.sale_date_review_unread')
  },
  date_future: ({ found }, w) => {
    const day = w.yearDayOf(found)
    return day && w.sheets.futureDate(day)
  },
  day_closed: (problem, w) => {
    const day = dayOfProblem(problem, w)
    return day && w.notices.dayClosed(day)
  },
  // Without a day there is nothing to say. A size that is missing or not above 0 is left out, and
  // so are product entries without text, because `?? []` makes `flatMap` drop them. Four names
  // come out as the first three and "more" for one.
  already_recorded: (problem, w) => {
    const day = dayOfProblem(problem, w)
    const { size_ml, products } = objectOrEmpty(problem.params)
    const size = readWholeNumber(size_ml) ?? 0
    const names = Array.isArray(products) ? products.flatMap((name) => nonEmptyText(name) ?? []) : []
    if (!day) return undefined
    const text = dotted(w.notices.dayRecorded(day), size > 0 && w.of(commonTexts).millilitres(String(size)))
    return names.length ? `${text} (${firstNames(names, w)})` : text
  },
  // The names in `params` win; `expected` stands in for the shop of the group and `found` for the
  // shop of the page. Note that `otherShop` takes the page's shop first.
  shop_mismatch: ({ params, expected, found }, w) => {
    const { group_shop, page_shop_known } = objectOrEmpty(params)
    const group = nonEmptyText(group_shop) ?? nonEmptyText(expected)
    const page = nonEmptyText(page_shop_known) ?? nonEmptyText(found)
    return group && page && w.notices.otherShop(page, group)
  },
  nothing_read: (_, w) => w.sheets.nothingRead,
  enter_bill: ({ params }, w) => {
    const { date, lines, bottles } = objectOrEmpty(params)
    const [day, items, count] = [w.dayOf(date), readWholeNumber(lines), readWholeNumber(bottles)]
    // Compared with undefined so that a count of 0 still gives the full sentence. If the day or
    // either number is missing, the short request to enter the bill is used.
    if (!day || items === undefined || count === undefined) return w.of(purchaseTexts).enterBill
    return w.sheets.billMissing(day, formatPlainRupees(count)!, count, items)
  },
  wrong_set: ({ params, expected, found }, w) => {
    // These defaults apply to undefined only: a `page_set` of null does not fall back to
    // `expected`, and then no branch below matches.
    const { page_set = expected, read_as = found, size_ml } = objectOrEmpty(params)
    const size = readWholeNumber(size_ml) ?? 0
    if (page_set === 'beer' && read_as === 'non_beer') return w.notices.readAsOtherKind(w.of(purchaseTexts).beer)
    // Two mix-ups can be told: a beer page read as non_beer, handled above, and a non_beer page
    // read as beer. Any other pair goes to the general sentence. The size is named only in the
    // second case, and only when above 0.
    if (page_set !== 'non_beer' || read_as !== 'beer') return undefined
    const { notBeer, readAsOtherKind } = w.notices
    return size > 0 ? w.sheets.readAsBeerSheet(size, notBeer) : readAsOtherKind(notBeer)
  },
  row_unread: (problem, w) => {
    const { fields } = objectOrEmpty(problem.params)
    // Field names that `fieldName` doesn't know are dropped. If none is left the result is
    // undefined, which also keeps `joinNames` from getting an empty list.
    const names = Array.isArray(fields) ? fields.flatMap((field) => fieldName(field, w) ?? []) : []
    return names.length ? w.notices.fieldsUnread(subject(problem, w), joinNames(names, w)) : undefined
  },
  not_in_list: (problem, w) => w.sheets.itemNotInOurList(subject(problem, w)),
  duplicate_row: (problem, w) => {
    // Row numbers start at 1, so 0 stands for "unknown" here, and the sentence then says that the
    // item is there twice without naming the other row.
    const first = readWholeNumber(objectOrEmpty(problem.params).first_row_no) ?? 0
    const row = subject(problem, w)
    return first >= 1 ? w.sheets.itemInOtherRow(row, String(first)) : w.sheets.itemTwice(row)
  },
  amount_mismatch: (problem, w) => {
    const { filled_amount, sale, rate } = objectOrEmpty(problem.params)
    const rest = filledValue(problem.found, w.notices.amount, w, filled_amount)
    // With sale 3, rate 150 and expected 450, `worked` gets "3 × 150" as the sum and 450 as its
    // result. The result is taken from `expected` and not multiplied here.
    return worked(problem, w, { of: [sale, rate], sign: '×', name: w.notices.amount, rest })
  },
  total_mismatch: (problem, w) => {
    const { filled_total, opening, receipt } = objectOrEmpty(problem.params)
    // The last argument makes `filledValue` name the column for a found value too;
    // `amount_mismatch` leaves it out.
    const rest = filledValue(problem.found, w.notices.total, w, filled_total, true)
    return worked(problem, w, { of: [opening, receipt], sign: '+', name: w.notices.total, rest })
  },
  closing_mismatch: (problem, w) => {
    const { filled_closing, total, sale } = objectOrEmpty(problem.params)
    const rest = filledValue(problem.found, w.notices.closing, w, filled_closing, true)
    return worked(problem, w, { of: [total, sale], sign: '−', name: w.notices.closing, rest })
  },
  rate_not_listed: (problem, w) => w.notices.rateNotListed(subject(problem, w)),
  rate_mismatch: (problem, w) => {
    const rate = formatPlainRupees(problem.expected)
    const rest = filledValue(problem.found, w.notices.rate, w, objectOrEmpty(problem.params).filled_rate)
    return rate && w.sheets.rateInOurList(subject(problem, w), rate, rest)
  },
  opening_mismatch: (problem, w) => {
    const opening = formatPlainRupees(problem.expected)
    const rest = filledValue(problem.found, w.sheets.opening, w, objectOrEmpty(problem.params).filled_opening)
    return opening && w.sheets.byOurBooks(subject(problem, w), w.sheets.opening, opening, rest)
  },
  // Papers that show 0 while the sheet shows 12 give the "without papers" sentence. Expected 0
  // with nothing found gives undefined. Once `filled_receipt` holds a number, both of these cases
  // are passed over and the sentence compares the papers with the filled value, even for 0.
  receipt_mismatch: (problem, w) => {
    const expected = readWholeNumber(problem.expected)
    const found = formatPlainRupees(problem.found)
    const { filled_receipt } = objectOrEmpty(problem.params)
    const isFilled = asNumber(filled_receipt) !== undefined
    if (expected === undefined) return undefined
    if (expected === 0 && found && !isFilled) return w.sheets.receivedWithoutPapers(subject(problem, w), found)
    if (expected <= 0 && !isFilled) return undefined
    const rest = filledValue(problem.found, w.notices.receipt, w, filled_receipt)
    return w.sheets.receivedByPapers(subject(problem, w), formatPlainRupees(expected)!, rest)
  },
  oversell: (problem, w) => {
    // The stock in `params` wins over `expected`. A filled sale is preferred to the found one and
    // gets a different sentence, which names the sale column.
    const { stock = problem.expected, filled_sale } = objectOrEmpty(problem.params)
    const had = formatPlainRupees(stock)
    const [filled, found] = [formatPlainRupees(filled_sale), formatPlainRupees(problem.found)]
    if (had && filled) {
      return w.sheets.onlySoMuchStock(subject(problem, w), w.sheets.sheetShowsField(w.notices.sale, filled), had)
    }
    return had && found && w.sheets.soldMoreThanStock(subject(problem, w), found, had)
  },
  footer_mismatch: ({ params, expected, found }, w) => {
    const { column, whole_sheet } = objectOrEmpty(params)
    const [name, sum] = [fieldName(column, w), formatPlainRupees(expected)]
    if (!name || !sum) return undefined
    const rest = filledValue(found, name, w)
    // Anything but a literal true, also a missing value, is told as the total of one page.
    return whole_sheet === true ? w.sheets.totalOfAllPages(name, sum, rest) : w.sheets.totalOfPage(name, sum, rest)
  },
  not_recorded: ({ params }, w) => notRecordedText(objectOrEmpty(params), w),
  page_set_unclear: (_, w) => w.sheets.beerPageOrNot,
  cash_summary_mismatch: (_, w) => w.notices.cashMismatch,
  cash_summary_holders: (_, w) => w.notices.cashHoldersUnclear,
}

/**
 * What `worked` needs beyond the problem: the two numbers of the sum with the sign between them,
 * the column name for when the sum can't be shown, and the end of the sentence from `filledValue`.
 */
interface Working {
  readonly of: readonly [unknown, unknown]
  readonly sign: string
  readonly name: string
  readonly rest: string
}

/** With the sum that leads to it, when both its numbers are known. */
function worked(problem: Problem, w: NoticeWords, { of, sign, name, rest }: Working): string | undefined {
  // The expected value is required; the two numbers are not. If either can't be formatted, the
  // sentence says what the column should be and shows no sum.
  const expected = formatPlainRupees(problem.expected)
  const [first, second] = of.map(formatPlainRupees)
  if (!expected) return undefined
  const row = subject(problem, w)
  return first && second
    ? w.sheets.equals(row, `${first} ${sign} ${second}`, expected, rest)
    : w.sheets.shouldBe(row, name, expected, rest)
}

/** What stands on the sheet, as the end of a sentence. `box`: the column is named also for what was found there. */
function filledValue(found: unknown, name: string, w: NoticeWords, filled?: unknown, box = false): string {
  // A filled value beats a found one and is named with its column whatever `box` says. Only when
  // neither can be formatted is the column called not written.
  const written = formatPlainRupees(filled)
  if (written) return w.sheets.sheetShowsField(name, written)
  const read = formatPlainRupees(found)
  if (!read) return w.sheets.fieldNotWritten(name)
  return box ? w.sheets.sheetShowsField(name, read) : w.sheets.sheetShows(read)
}

function rowLabel({ row_no, product }: Problem, w: NoticeWords): string | undefined {
  // A row number below 1 counts as none. That leaves four results: number and product, number
  // alone, product alone, or undefined when both are missing.
  const row = readWholeNumber(row_no) ?? 0
  const name = nonEmptyText(product)
  if (row < 1) return name
  return name ? w.sheets.numberedRow(String(row), name) : w.of(stockTexts).row(row)
}

/**
 * For builders that need a subject in any case: falls back to "a row" where `rowLabel` gives
 * undefined.
 */
const subject = (problem: Problem, w: NoticeWords) => rowLabel(problem, w) ?? w.sheets.aRow

/**
 * The date in `params` comes first. Here null falls back to `found` as well, unlike a default in
 * destructuring.
 */
const dayOfProblem = ({ params, found }: Problem, w: NoticeWords) => w.dayOf(objectOrEmpty(params).date ?? found)

function fieldName(field: unknown, w: NoticeWords): string | undefined {
  const { receipt, total, sale, rate, amount, closing } = w.notices
  const names: Readonly<Record<string, string>> = {
    opening: w.sheets.opening,
    receipt,
    total,
    sale,
    rate,
    amount,
    closing,
  }
  // Case and outer spaces are ignored, so ' Sale ' finds `sale`. Unknown columns give undefined
  // and callers leave them out or give up the sentence.
  const name = String(field).trim().toLowerCase()
  return Object.hasOwn(names, name) ? names[name] : undefined
}

/**
 * Needs at least one name. Three names a, b, c are passed on as "a, b" and "c", so that the text
 * can put its own word before the last.
 */
const joinNames = (names: readonly string[], w: NoticeWords): string =>
  names.length === 1 ? names[0]! : w.sheets.bothOf(names.slice(0, -1).join(', '), names.at(-1)!)

/** Three of them, and how many more there are. */
export function firstNames(names: readonly string[], w: NoticeWords): string {
  // Five names show the first three and `andMore(2)`; exactly three show no rest.
  const shown = names.slice(0, 3).join(', ')
  return names.length > 3 ? `${shown} ${w.sheets.andMore(names.length - 3)}` : shown
}

/** A question about a row of the stock register; nothing when it asks nothing. */
export function rowIssueText(row: Problem, w: NoticeWords): string | undefined {
  const { sheets, notices } = w
  const page = readWholeNumber(row.page_no)
  const pageText = String(page ?? '?')
  const line = readWholeNumber(row.row_no)
  // `bare` is the place without the product. `itemUnclear` takes the product separately and would
  // name it twice if it got `place`.
  const bare = line === undefined ? notices.pageNumber(pageText) : sheets.pageAndRow(pageText as never, line)
  const product = nonEmptyText(row.product)
  const place = dotted(bare, product)
  const note = nonEmptyText(row.note)
  // A missing number is shown as '?', so the line of the register is still told with its other
  // numbers.
  const amount = (value: unknown) => formatPlainRupees(value) ?? '?'
  // Functions, so that only the text for the code at hand is built.
  const texts: Readonly<Record<string, () => string | undefined>> = {
    closing_mismatch: () => {
      const [opening, receipt, sale] = [amount(row.opening), amount(row.receipt), amount(row.sale)]
      return sheets.openingToClosing(place, opening, receipt, sale, amount(row.expected), amount(row.found))
    },
    count_unclear: () => sheets.closingUnclear(place),
    name_unclear: () => (product ? sheets.itemUnclear(bare, product) : sheets.rowNeedsChecking(place)),
    register_date_old: () => sheets.pageTooOld(pageText as never, w.dayOrUnknown(row.date)),
    register_date_missing: () => sheets.pageWithoutDate(pageText as never),
    photo_unclear: () => sheets.pagePhotoUnclear(pageText as never),
  }
  // Here the note is itself the question. Without a note the result is undefined, the one way this
  // function returns nothing.
  if (row.issue_code === 'register_question') return note
  const code = String(row.issue_code)
  // A code without an entry still gives a sentence about the place, and a note follows in
  // brackets.
  const text = (Object.hasOwn(texts, code) && texts[code]!()) || sheets.rowNeedsChecking(place)
  return note ? `${text} (${note})` : text
}

/** The text, why, and who has decided it. */
export const reasonLine = (text: string, { reason, by }: JsonObject, w: NoticeWords): string => {
  // Reason and name are each optional: a part without text is passed as a falsy value and `dotted`
  // goes on with the others.
  const why = nonEmptyText(reason)
  return dotted(text, why && w.sheets.reason(why), nonEmptyText(by))
}

/**
 * Takes unknown because lists of problems come from JSON unchecked; an entry that isn't an object
 * gets the most general sentence.
 */
export const explainProblem = (problem: unknown, w: NoticeWords): string =>
  isJsonObject(problem) ? issueExplanation(problem, w) : w.sheets.somethingNeedsChecking
