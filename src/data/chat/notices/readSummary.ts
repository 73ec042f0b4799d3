/*
 * Puts together the answer to a page that has been read: a heading with date and counts, the
 * problems as a list, how many lines are still being checked, and what happens next. `readSummary`
 * collects the parts and leaves out those that don't apply. The order of the tests in `closing`
 * decides which ending wins.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import { explainProblem } from './issueText.ts'
import { dotted, linesOf, type NoticeWords } from './NoticeWords.ts'

/**
 * `problems` stays unknown because its entries are checked one by one. From `metadata` only the
 * date of the sale is used, as the last choice.
 */
interface Given {
  readonly params: JsonObject
  readonly metadata: JsonObject
  readonly problems: readonly unknown[]
}

/** What was read from a page, what is wrong with it, and whether it comes right by itself. */
export function readSummary(read: JsonObject, { params, metadata, problems }: Given, w: NoticeWords): string {
  const { sheets } = w
  // If the read has a `date` key, its value counts even when it is null. Otherwise a page without
  // a date would be shown under the date from `params`.
  const date = 'date' in read ? read.date : (params.date ?? metadata.sale_date)
  const day = w.dayOf(date)
  const [page, details] = [pageOf(read, w), countsOf(read, w)]
  const checking = readWholeNumber(params.checking_count) ?? 0
  // A single missing bill among the problems is enough to change the ending.
  const wantsBill = problems.some((problem) => isJsonObject(problem) && problem.issue_code === 'enter_bill')
  return linesOf(
    day ? sheets.readPageOfDate(page, day, details) : sheets.readPageWithoutDate(page, details),
    problems.length > 0 && sheets.whatToDo,
    ...problems.map((problem) => `• ${explainProblem(problem, w)}`),
    checking > 0 && sheets.linesWeCheck(checking),
    closing({ resend: params.resend === true, waits: params.waits === true, wantsBill, checking }, w),
  )
}

function pageOf({ set, size_ml }: JsonObject, { sheets }: NoticeWords): string {
  const size = readWholeNumber(size_ml) ?? 0
  // Tested before the size, so a beer page is named without one.
  if (set === 'beer') return sheets.beerPage
  return size > 0 ? sheets.sizePage(String(size)) : sheets.page
}

function countsOf(read: JsonObject, w: NoticeWords): string {
  const [lines, bottles] = [readWholeNumber(read.lines), readWholeNumber(read.bottles)]
  const amount = formatPlainRupees(read.amount)
  // All three values or none: one gap replaces the counts with the general text. Zero lines or
  // bottles are still shown.
  if (lines === undefined || bottles === undefined || !amount) return w.generic
  return dotted(w.sheets.lines(lines), w.sheets.bottles(formatPlainRupees(bottles)!, bottles), `₹${amount}`)
}

interface Ending {
  readonly resend: boolean
  readonly waits: boolean
  readonly wantsBill: boolean
  readonly checking: number
}

function closing({ resend, waits, wantsBill, checking }: Ending, { sheets }: NoticeWords): string | undefined {
  // A request to send the page again overrides the rest, since the current page is then not the
  // one that counts.
  if (resend) return sheets.correctPageAndSend
  // A page that waits for a bill names our check as well if lines are still open: 3 lines give
  // "after bill and us", 0 give "after bill".
  if (waits && wantsBill) return checking > 0 ? sheets.checkedAfterBillAndUs : sheets.checkedAfterBill
  if (waits) return sheets.checkedAfterUs
  // A page that doesn't wait must be sent again once the bill is there. With no bill wanted there
  // is no last line.
  return wantsBill ? sheets.sendPageAfterBill : undefined
}
