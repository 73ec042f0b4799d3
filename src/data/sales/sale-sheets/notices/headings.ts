/*
 * Picks the first line of the notice for a sale that needs correcting. The choice depends on
 * whether there is exactly one problem and which, then on whether the page was read, and last on
 * whether a day is known. For a page that was read, the heading sums up its kind, date, lines,
 * bottles and amount.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import type { Say } from '#data/chat/chat/notices/Notices.ts'
import { dotted, type NoticeWords, objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { saleSheetNoticeTexts } from './texts/index.ts'

// How the longest notices begin: their last words in the list of chats, and the first line of all that a group shows.

export const listedProblems = ({ problems }: JsonObject): readonly unknown[] =>
  Array.isArray(problems) ? problems : []

/** The problem of a sale that has no other one. */
export function onlyProblem(metadata: JsonObject): JsonObject {
  // No problems and several problems both give an empty object, so callers can test issue_code
  // without checking the count first.
  const problems = listedProblems(metadata)
  return problems.length === 1 ? objectOrEmpty(problems[0]) : {}
}

/** Whether it is about the dates of a whole set, and about nothing else. */
export const isAboutDates = (params: JsonObject, only: JsonObject): boolean =>
  only.issue_code === 'date_set_mismatch' && Boolean(objectOrEmpty(only.params).burst_id ?? params.burst_id)

/** What is wrong with a sale. */
export const correctionHeading: Say = (params, w, { metadata }) => {
  const t = w.of(saleSheetNoticeTexts)
  const only = onlyProblem(metadata)
  if (only.issue_code === 'date_business_day_mismatch') return w.configText('message.sale_date_review')
  // This comes before the test for dates, so a page that was read is summed up even if its only
  // problem is about the dates of the set.
  if (isJsonObject(params.read)) return whatWasRead(params.read, params.date ?? metadata.sale_date, w)
  if (isAboutDates(params, only)) return datesHeading(objectOrEmpty(only.params).pages, w)
  const day = w.dayOf(params.date ?? metadata.sale_date)
  return day ? t.notRecordedMistakes(day) : t.notRecordedMistakesNoDate
}

/**
 * Without a list of pages to show beneath it, the heading falls back to the general message about
 * a mismatch in the set.
 */
export const datesHeading = (pages: unknown, { of, configText }: NoticeWords): string =>
  Array.isArray(pages) && pages.length
    ? of(saleSheetNoticeTexts).datesNotClear
    : configText('message.sale_date_review_set_mismatch')

function whatWasRead(read: JsonObject, saleDate: unknown, w: NoticeWords): string {
  const t = w.of(saleSheetNoticeTexts)
  // A date key that is present decides, even when it holds null: the heading then says the date
  // was not read instead of borrowing the sale date. The sale date is used only if the key is
  // absent.
  const day = w.dayOf('date' in read ? read.date : saleDate)
  const [page, details] = [pageOf(read, w), countsOf(read, w)]
  return day ? t.readPageOfDate(page, day, details) : t.readPageWithoutDate(page, details)
}

function pageOf({ set, size_ml }: JsonObject, { of }: NoticeWords): string {
  const t = of(saleSheetNoticeTexts)
  const size = readWholeNumber(size_ml) ?? 0
  // Beer is settled before the size, so a beer page is named as such even when a size is given.
  if (set === 'beer') return t.beerPage
  return size > 0 ? t.sizePage(String(size)) : t.page
}

function countsOf(read: JsonObject, w: NoticeWords): string {
  const t = w.of(saleSheetNoticeTexts)
  const [lines, bottles] = [readWholeNumber(read.lines), readWholeNumber(read.bottles)]
  const amount = formatPlainRupees(read.amount)
  // Lines and bottles are compared with undefined so that 0 still counts. If any of the three
  // figures is missing, the generic text replaces them all rather than showing a partial count.
  if (lines === undefined || bottles === undefined || !amount) return w.generic
  return dotted(t.lines(lines), t.bottles(formatPlainRupees(bottles)!, bottles), `₹${amount}`)
}
