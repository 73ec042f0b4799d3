/*
 * Words what is known about the pages of a sheet: which rows or pages are missing, where a page
 * begins, and which dates differ. The functions differ in how they treat bad values.
 * `notRecordedText` and `pagesDateSummary` give a text in any case and become less exact, while
 * the others return undefined when a value they depend on can't be used. Row numbers count from 1,
 * and `atLeastOne` turns anything lower into undefined.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { isWholeFrom, linesOf, type NoticeWords, nonEmptyText } from './NoticeWords.ts'

/** Why rows of a page were left out. */
export function notRecordedText(params: JsonObject, w: NoticeWords): string {
  const { sheets, notices } = w
  const from = readWholeNumber(params.missing_from)
  // Rows can be named only for this reason and with a readable start; otherwise the plain sentence
  // is all that can be said.
  if (params.reason !== 'page_set_incomplete' || from === undefined) return notices.rowsNotRecorded
  const start = startOf(params.first_row_no, w)
  const to = atLeastOne(params.missing_to)
  const row = sheets.rowWithinSentence(String(from))
  // Rows 4 to 4 are told as one row and 4 to 9 as a range. Without a usable end, `range` stays
  // undefined and the returns below choose vaguer words.
  const range = to === undefined ? undefined : from === to ? row : notices.rowsWithinSentence(from, to)
  if (params.repeat === true) return sheets.samePageAgain(start, range ?? sheets.earlierRows)
  if (range) return sheets.pageBlocked(start, range, from === to ? 'haan' : 'other')
  // With the end unknown, a start at 5 becomes "rows after 4"; a start at 1 has no row before it
  // to name.
  return sheets.pageBlocked(start, from > 1 ? sheets.rowsAfter(from - 1) : sheets.rowsBefore, 'other')
}

/** Which rows must come first, and what to send. */
export function missingRowsText(params: JsonObject, w: NoticeWords): string | undefined {
  const { sheets } = w
  const from = readWholeNumber(params.missing_from)
  if (from === undefined) return undefined
  const day = w.dayOf(params.date)
  const first = atLeastOne(params.first_row_no)
  // With a readable day the page is named by its day, with the first row if known. Without one,
  // `startOf` describes it by the row alone.
  const dated = day && (first ? sheets.pageStartsAtRow(day, first) : sheets.isContinuedPage(day))
  const start = dated || startOf(params.first_row_no, w)
  const to = atLeastOne(params.missing_to)
  // When the end is unknown and rows are missing from 5 on, the last row before the gap is 4, and
  // that is the number passed. From row 1 there is no such row, so the page before is asked for.
  if (to === undefined && from > 1) return sheets.firstRowNotRead(start, from - 1)
  if (to === undefined) return sheets.earlierPageMissing(start, sheets.pageBefore)
  return sheets.earlierPageMissing(start, from === to ? sheets.pageWithRow(from) : sheets.pageWithRowRange(from, to))
}

/** For a page that has been read and waits for the others of its set. */
export function pageHeaderText(params: JsonObject, w: NoticeWords): string | undefined {
  if (!('date' in params)) return undefined
  // A date of null means that the page has none, and the heading says "this page". A date that is
  // there but can't be read gives no text at all, and so does a missing `date` key.
  const isMissing = params.date === null || params.date === undefined
  const day = w.dayOf(params.date)
  const numbers = ['size_ml', 'first_row_no', 'last_row_no'].map((key) => params[key])
  // Absent numbers are fine and become 0 below. A value that is present but isn't a whole number
  // makes the whole notice unusable.
  const isOdd = numbers.some((value) => value !== undefined && value !== null && readWholeNumber(value) === undefined)
  if ((!isMissing && !day) || isOdd) return undefined
  const [size = 0, first = 0, last = 0] = numbers.map((value) => readWholeNumber(value) ?? 0)
  const { sheets } = w
  const heading = !day ? sheets.thisPage : size >= 1 ? sheets.sizePageOfDay(day, size) : sheets.pageOfDay(day)
  // Rows are named only if they form a range: 1 to 20 is shown, 20 to 1 or a missing end is left
  // out.
  return sheets.setIncomplete(first > 0 && last >= first ? sheets.pageWithRows(heading, first, last) : heading)
}

/** The pages of a set whose dates differ, line by line. */
export function pagesDateSummary({ pages, burst_id }: JsonObject, w: NoticeWords): string {
  const { sheets } = w
  if (!Array.isArray(pages) || !pages.length) return w.configText('message.sale_date_review_set_mismatch')
  // With a `burst_id` the text ends by saying that other sales are on hold, otherwise by asking
  // for the date and a new photo.
  const last = nonEmptyText(burst_id) ? sheets.otherSalesOnHold : sheets.writeDateAndResend
  return linesOf(sheets.datesNotClear, ...pages.map((page) => pageDate(page, w)), last)
}

function pageDate(page: unknown, w: NoticeWords): string {
  const number = isJsonObject(page) ? (readWholeNumber(page.page_number) ?? 0) : 0
  // Without a page number the line is just "this page", and its date and size are not shown.
  if (!isJsonObject(page) || number < 1) return w.sheets.thisPage
  const size = readWholeNumber(page.size_ml) ?? 0
  // The text as written is shown only where the date is absent or empty. A date that is present
  // but unreadable does not bring it out.
  const written = page.date === undefined || page.date === null || page.date === '' ? nonEmptyText(page.date_text) : ''
  // Each part carries its own separator in front, so parts can be dropped without leaving stray
  // marks.
  return [
    w.notices.pageNumber(String(number)),
    size > 0 && ` (${w.of(commonTexts).millilitres(String(size))})`,
    `: ${w.dayOrUnknown(page.date)}`,
    written && ` («${written}»)`,
    page.pending === true && ` · ${w.sheets.readingPending}`,
    page.posted === true && ` · ${w.sheets.alreadyRecorded}`,
  ]
    .filter(Boolean)
    .join('')
}

/** Which pages are still to come. */
export function pagesMissingText(params: JsonObject, w: NoticeWords): string | undefined {
  const { date, missing_pages: pages } = params
  const day = w.yearDayOf(date)
  // Refuses the year 0000, which has the form of a date but is no year of a sale.
  if (!day || Number(String(date).trim().slice(0, 4)) < 1) return undefined
  if (!Array.isArray(pages) || !pages.length || pages.length > 200) return undefined
  // One bad entry refuses the whole list, because a shortened list would look complete. Pages are
  // compared by number alone, so page 2 listed with two sizes counts as a repeat.
  const seen = new Set<unknown>()
  for (const page of pages) {
    if (!isJsonObject(page) || Object.keys(page).some((key) => key !== 'page_no' && key !== 'size_ml')) return undefined
    if (!isWholeFrom(page.page_no, 1) || seen.has(page.page_no)) return undefined
    if ('size_ml' in page && !isWholeFrom(page.size_ml, 1)) return undefined
    seen.add(page.page_no)
  }
  const names = pages.map((page) => pageOfSize(page.page_no, page.size_ml, w))
  return w.configText('message.sale_pages_missing', { date: day, pages: names.join('; ') })
}

/**
 * A size of 0 is treated like a missing one. Page 2 with size 180 begins with "180 mL · ".
 */
export const pageOfSize = (page: number, size: number | undefined, w: NoticeWords): string =>
  (size ? `${size} mL · ` : '') + w.notices.pageNumber(String(page))

function startOf(firstRow: unknown, { sheets }: NoticeWords): string {
  const first = atLeastOne(firstRow)
  return first ? sheets.startsAtRow(first) : sheets.continuedPage
}

function atLeastOne(value: unknown): number | undefined {
  const number = readWholeNumber(value)
  return number !== undefined && number >= 1 ? number : undefined
}
