/*
 * Turns one problem found on a sheet into one sentence for the chat. The issue code picks a
 * function from a table, which reads the loosely typed values of the problem and hands them,
 * formatted, to the texts of the chosen language. When a value it needs is missing or unreadable
 * the function returns nothing, and issueExplanation falls back to a generic sentence, so callers
 * always have something to show. The mismatches that rest on a calculation share one helper, which
 * shows the sum if it can.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import { dotted, nonEmptyText, objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { cashNoticeTexts } from '#data/money/cash/notices/texts/index.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { filledValue, firstNames, needsChecking, receiptMismatch, rowText } from '../notices/rowTexts.ts'
import type { MistakeWords } from './MistakeWords.ts'
import { notRecordedText, pagesDateSummary } from './wrongPages.ts'

type Problem = JsonObject
type Explain = (problem: Problem, w: MistakeWords) => string | undefined

/** What the desk says about one thing on a page: always a whole sentence. */
export function issueExplanation(problem: Problem, w: MistakeWords): string {
  // A problem without a code becomes the text "undefined", which is no key of the table and so
  // ends in the generic sentence.
  const code = String(problem.issue_code)
  // Object.hasOwn keeps a code such as "constructor" from reaching an inherited function. The
  // fallback uses || so that an empty text is replaced as well as undefined.
  return (Object.hasOwn(explanations, code) && explanations[code]!(problem, w)) || needsChecking(problem, w)
}

/**
 * Keys are the issue codes as they arrive in the data. An entry may return undefined whenever it
 * can't form a truthful sentence; it needs no fallback of its own, because issueExplanation
 * supplies one.
 */
const explanations: Readonly<Record<string, Explain>> = {
  date_set_mismatch: ({ params }, w) => pagesDateSummary(objectOrEmpty(params), w),
  date_unread: ({ found }, w) => {
    const read = nonEmptyText(found)
    return read ? w.mistakes.dateUnread(read) : w.configText('message.sale_date_review_unread')
  },
  date_future: ({ found }, w) => {
    const day = w.yearDayOf(found)
    return day && w.mistakes.futureDate(day)
  },
  day_closed: (problem, w) => {
    const day = dayOfProblem(problem, w)
    return day && w.mistakes.dayClosed(day)
  },
  // The day is essential and the rest is extra: without a day there is no sentence, while a
  // missing size or an empty product list just leaves that part out.
  already_recorded: (problem, w) => {
    const day = dayOfProblem(problem, w)
    const { size_ml, products } = objectOrEmpty(problem.params)
    const size = readWholeNumber(size_ml) ?? 0
    const names = Array.isArray(products) ? products.flatMap((name) => nonEmptyText(name) ?? []) : []
    if (!day) return undefined
    const text = dotted(w.mistakes.dayRecorded(day), size > 0 && sizeLabel(String(size)))
    return names.length ? `${text} (${firstNames(names, w)})` : text
  },
  // Names in params come before the general expected and found values. Both shops must be known,
  // since the sentence sets one against the other.
  shop_mismatch: ({ params, expected, found }, w) => {
    const { group_shop, page_shop_known } = objectOrEmpty(params)
    const group = nonEmptyText(group_shop) ?? nonEmptyText(expected)
    const page = nonEmptyText(page_shop_known) ?? nonEmptyText(found)
    return group && page && w.mistakes.otherShop(page, group)
  },
  nothing_read: (_, w) => w.sheets.nothingRead,
  enter_bill: ({ params }, w) => {
    const { date, lines, bottles } = objectOrEmpty(params)
    const [day, items, count] = [w.dayOf(date), readWholeNumber(lines), readWholeNumber(bottles)]
    // Compared with undefined rather than tested for truth, so that a count of 0 still counts as
    // known. If any of the three values is missing, the short request to enter a bill is used.
    if (!day || items === undefined || count === undefined) return w.mistakes.enterBill
    return w.mistakes.billMissing(day, formatPlainRupees(count)!, count, items)
  },
  wrong_set: ({ params, expected, found }, w) => {
    // The values in params win over expected and found. Just two mix-ups have a sentence, beer
    // read as non_beer and the reverse; expected "beer" with found "beer" matches neither and ends
    // in the generic text.
    const { page_set = expected, read_as = found, size_ml } = objectOrEmpty(params)
    const size = readWholeNumber(size_ml) ?? 0
    if (page_set === 'beer' && read_as === 'non_beer') return w.mistakes.readAsOtherKind(w.sheets.beer)
    if (page_set !== 'non_beer' || read_as !== 'beer') return undefined
    const { notBeer } = w.sheets
    // With a size the sentence can name the sheet in ML; a missing size was turned into 0 above
    // and gets the wording without one.
    return size > 0 ? w.mistakes.readAsBeerSheet(size, notBeer) : w.mistakes.readAsOtherKind(notBeer)
  },
  row_unread: (problem, w) => {
    const { fields } = objectOrEmpty(problem.params)
    // Names that aren't known columns are dropped: ["sale", "odd", "Rate "] leaves "Sale and
    // Rate". If none remains, there is nothing to name and the generic sentence is used.
    const names = Array.isArray(fields) ? fields.flatMap((field) => fieldName(field, w) ?? []) : []
    return names.length ? w.mistakes.fieldsUnread(rowText(problem, w), joinNames(names, w)) : undefined
  },
  not_in_list: (problem, w) => w.mistakes.itemNotInOurList(rowText(problem, w)),
  duplicate_row: (problem, w) => {
    // Rows count from 1, so 0 stands for an unknown first row and leads to the wording that the
    // item is written twice.
    const first = readWholeNumber(objectOrEmpty(problem.params).first_row_no) ?? 0
    const row = rowText(problem, w)
    return first >= 1 ? w.mistakes.itemInOtherRow(row, String(first)) : w.mistakes.itemTwice(row)
  },
  // With sale 8, rate 150, expected 1200 and found 1100 this gives "8 × 150 = 1,200, the sheet
  // shows 1,100". Without sale and rate it becomes "Amount should be 1,200" and the same kind of
  // ending.
  amount_mismatch: (problem, w) => {
    const { filled_amount, sale, rate } = objectOrEmpty(problem.params)
    const rest = filledValue(problem.found, w.mistakes.amount, w, filled_amount)
    return worked(problem, w, { of: [sale, rate], sign: '×', name: w.mistakes.amount, rest })
  },
  total_mismatch: (problem, w) => {
    const { filled_total, opening, receipt } = objectOrEmpty(problem.params)
    const rest = filledValue(problem.found, w.mistakes.total, w, filled_total, true)
    return worked(problem, w, { of: [opening, receipt], sign: '+', name: w.mistakes.total, rest })
  },
  // The order of the two numbers matters here, unlike for the total: total 12 and sale 8 give "12
  // − 8 = 4".
  closing_mismatch: (problem, w) => {
    const { filled_closing, total, sale } = objectOrEmpty(problem.params)
    const rest = filledValue(problem.found, w.mistakes.closing, w, filled_closing, true)
    return worked(problem, w, { of: [total, sale], sign: '−', name: w.mistakes.closing, rest })
  },
  rate_not_listed: (problem, w) => w.mistakes.rateNotListed(rowText(problem, w)),
  rate_mismatch: (problem, w) => {
    const rate = formatPlainRupees(problem.expected)
    const rest = filledValue(problem.found, w.mistakes.rate, w, objectOrEmpty(problem.params).filled_rate)
    return rate && w.mistakes.rateInOurList(rowText(problem, w), rate, rest)
  },
  opening_mismatch: (problem, w) => {
    const opening = formatPlainRupees(problem.expected)
    const rest = filledValue(problem.found, w.mistakes.opening, w, objectOrEmpty(problem.params).filled_opening)
    return opening && w.mistakes.byOurBooks(rowText(problem, w), w.mistakes.opening, opening, rest)
  },
  receipt_mismatch: receiptMismatch,
  // Prefers filled_sale, worded as what the sheet shows ("Sale 30"), and turns to found with a
  // different sentence when that is absent. The stock figure is needed for both.
  oversell: (problem, w) => {
    const { stock = problem.expected, filled_sale } = objectOrEmpty(problem.params)
    const had = formatPlainRupees(stock)
    const [filled, found] = [formatPlainRupees(filled_sale), formatPlainRupees(problem.found)]
    if (had && filled) {
      return w.mistakes.onlySoMuchStock(rowText(problem, w), w.sheets.sheetShowsField(w.mistakes.sale, filled), had)
    }
    return had && found && w.mistakes.soldMoreThanStock(rowText(problem, w), found, had)
  },
  footer_mismatch: ({ params, expected, found }, w) => {
    const { column, whole_sheet } = objectOrEmpty(params)
    // The column must be one of the known names and the sum readable, otherwise the sentence would
    // have no subject or no figure.
    const [name, sum] = [fieldName(column, w), formatPlainRupees(expected)]
    if (!name || !sum) return undefined
    const rest = filledValue(found, name, w)
    // Only an exact true speaks of all pages; any other value limits the claim to the rows of this
    // page.
    return whole_sheet === true ? w.mistakes.totalOfAllPages(name, sum, rest) : w.mistakes.totalOfPage(name, sum, rest)
  },
  not_recorded: ({ params }, w) => notRecordedText(objectOrEmpty(params), w),
  page_set_unclear: (_, w) => w.mistakes.beerPageOrNot,
  cash_summary_mismatch: (_, w) => w.of(cashNoticeTexts).cashMismatch,
  cash_summary_holders: (_, w) => w.of(cashNoticeTexts).cashHoldersUnclear,
}

/**
 * What the calculation sentences have in common. The pair in "of" stands in the order it is
 * written around the sign, and rest is the finished end of the sentence about what the sheet
 * shows.
 */
interface Working {
  readonly of: readonly [unknown, unknown]
  readonly sign: string
  readonly name: string
  readonly rest: string
}

/** With the sum that leads to it, when both its numbers are known. */
function worked(problem: Problem, w: MistakeWords, { of, sign, name, rest }: Working): string | undefined {
  const expected = formatPlainRupees(problem.expected)
  // Array.map also passes the index as a second argument, so formatPlainRupees must not come to
  // give a second argument a meaning.
  const [first, second] = of.map(formatPlainRupees)
  if (!expected) return undefined
  const row = rowText(problem, w)
  // These are formatted texts, not numbers, so "0" passes the test and a sum with a zero in it is
  // still shown.
  return first && second
    ? w.mistakes.equals(row, `${first} ${sign} ${second}`, expected, rest)
    : w.mistakes.shouldBe(row, name, expected, rest)
}

/**
 * The date in params is used first and found stands in for it, so entries that share this agree on
 * the day.
 */
const dayOfProblem = ({ params, found }: Problem, w: MistakeWords) => w.dayOf(objectOrEmpty(params).date ?? found)

/**
 * Maps a column name from the data to the word shown in the reader's language. Case and outer
 * spaces don't matter, so "Rate " finds the rate; an unknown name gives undefined, which callers
 * must handle.
 */
function fieldName(field: unknown, w: MistakeWords): string | undefined {
  const { opening, total, sale, rate, amount, closing } = w.mistakes
  const names: Readonly<Record<string, string>> = {
    opening,
    receipt: w.sheets.receipt,
    total,
    sale,
    rate,
    amount,
    closing,
  }
  const name = String(field).trim().toLowerCase()
  return Object.hasOwn(names, name) ? names[name] : undefined
}

/**
 * Needs at least one name, which both the type assertions and the caller's length check rely on.
 * Three names a, b and c become "a, b and c": commas first, the joining word before the last.
 */
const joinNames = (names: readonly string[], w: MistakeWords): string =>
  names.length === 1 ? names[0]! : w.mistakes.bothOf(names.slice(0, -1).join(', '), names.at(-1)!)

/**
 * Entry point for list items of unknown shape: anything that isn't an object still gets a sentence
 * instead of an exception.
 */
export const explainProblem = (problem: unknown, w: MistakeWords): string =>
  isJsonObject(problem) ? issueExplanation(problem, w) : w.sheets.somethingNeedsChecking
