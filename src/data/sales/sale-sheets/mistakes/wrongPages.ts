/*
 * Words two cases where pages of a sheet don't fit together: rows left out because an earlier page
 * is missing, and a set of pages whose dates differ. The first names the missing rows as exactly
 * as the params allow; the second lists the pages one by one between a heading and an instruction.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { linesOf, nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { datesHeading } from '../notices/headings.ts'
import { atLeastOne, startOf } from '../notices/pageTexts.ts'
import type { MistakeWords } from './MistakeWords.ts'

/** Why rows of a page were left out. */
export function notRecordedText(params: JsonObject, w: MistakeWords): string {
  const t = w.mistakes
  const from = readWholeNumber(params.missing_from)
  // Any other reason, or a gap with no known start, gets the short sentence, since no rows could
  // be named.
  if (params.reason !== 'page_set_incomplete' || from === undefined) return t.rowsNotRecorded
  const start = startOf(params.first_row_no, w)
  const to = atLeastOne(params.missing_to)
  const row = t.rowWithinSentence(String(from))
  // 5 and 9 give "rows 5–9", 5 and 5 give "row 5", and an unknown end leaves the range undefined
  // for the vaguer wordings below.
  const range = to === undefined ? undefined : from === to ? row : t.rowsWithinSentence(from, to)
  if (params.repeat === true) return t.samePageAgain(start, range ?? t.earlierRows)
  if (range) return t.pageBlocked(start, range, from === to ? 'haan' : 'other')
  // With the start known but not the end, 5 becomes "the rows after row 4". A start of 1 has no
  // row before it, so it says "the rows before it".
  return t.pageBlocked(start, from > 1 ? t.rowsAfter(from - 1) : t.rowsBefore, 'other')
}

/** The pages of a set whose dates differ, line by line. */
export function pagesDateSummary({ pages, burst_id }: JsonObject, w: MistakeWords): string {
  const t = w.mistakes
  if (!Array.isArray(pages) || !pages.length) return datesHeading(pages, w)
  const last = nonEmptyText(burst_id) ? t.otherSalesOnHold : t.writeDateAndResend
  return linesOf(datesHeading(pages, w), ...pages.map((page) => pageDate(page, w)), last)
}

function pageDate(page: unknown, w: MistakeWords): string {
  const number = isJsonObject(page) ? (readWholeNumber(page.page_number) ?? 0) : 0
  // Without a page number of at least 1 the line is just "this page", and its date and flags are
  // left out.
  if (!isJsonObject(page) || number < 1) return w.sheets.thisPage
  const size = readWholeNumber(page.size_ml) ?? 0
  // What was written on the page is shown only if no date came of it; otherwise the date speaks
  // for itself.
  const written = page.date === undefined || page.date === null || page.date === '' ? nonEmptyText(page.date_text) : ''
  return [
    w.notices.pageNumber(String(number)),
    size > 0 && ` (${sizeLabel(String(size))})`,
    `: ${w.dayOrUnknown(page.date)}`,
    written && ` («${written}»)`,
    page.pending === true && ` · ${w.mistakes.readingPending}`,
    page.posted === true && ` · ${w.mistakes.alreadyRecorded}`,
  ]
    .filter(Boolean)
    .join('')
}
