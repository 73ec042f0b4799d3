/*
 * Words the notices about sale sheets that come in several pages: rows missing before a page, a
 * page that waits for its set, and the pages still to come. The parameters are raw values, so each
 * is read first, and where a needed one can't be read the answer is undefined instead of half a
 * sentence. The helpers at the end hold what these texts share: a row number of at least 1, the
 * opening words, and a page's name with its size.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { isWholeFrom, type NoticeWords } from '#data/chat/chat/notices/NoticeWords.ts'
import { saleSheetNoticeTexts } from './texts/index.ts'

/** Which rows must come first, and what to send. */
export function missingRowsText(params: JsonObject, w: NoticeWords): string | undefined {
  const t = w.of(saleSheetNoticeTexts)
  const from = readWholeNumber(params.missing_from)
  if (from === undefined) return undefined
  const day = w.dayOf(params.date)
  const first = atLeastOne(params.first_row_no)
  const dated = day && (first ? t.pageStartsAtRow(day, first) : t.isContinuedPage(day))
  // Without a usable day the sentence opens with the row alone, or as a continued page when no row
  // of 1 or more is given.
  const start = dated || startOf(params.first_row_no, w)
  const to = atLeastOne(params.missing_to)
  // The end of the gap isn't known: missing_from 8 names row 7 here.
  if (to === undefined && from > 1) return t.firstRowNotRead(start, from - 1)
  if (to === undefined) return t.earlierPageMissing(start, t.pageBefore)
  return t.earlierPageMissing(start, from === to ? t.pageWithRow(from) : t.pageWithRowRange(from, to))
}

/** For a page that has been read and waits for the others of its set. */
export function pageHeaderText(params: JsonObject, w: NoticeWords): string | undefined {
  if (!('date' in params)) return undefined
  const isMissing = params.date === null || params.date === undefined
  const day = w.dayOf(params.date)
  const numbers = ['size_ml', 'first_row_no', 'last_row_no'].map((key) => params[key])
  // Null and absent numbers pass and count as 0 below, but one that is present and unreadable
  // drops the whole notice. The date goes the same way: null becomes "this page", an unreadable
  // one gives undefined.
  const isOdd = numbers.some((value) => value !== undefined && value !== null && readWholeNumber(value) === undefined)
  if ((!isMissing && !day) || isOdd) return undefined
  const [size = 0, first = 0, last = 0] = numbers.map((value) => readWholeNumber(value) ?? 0)
  const t = w.of(saleSheetNoticeTexts)
  const heading = !day ? t.thisPage : size >= 1 ? t.sizePageOfDay(day, size) : t.pageOfDay(day)
  return t.setIncomplete(first > 0 && last >= first ? t.pageWithRows(heading, first, last) : heading)
}

/** Which pages are still to come. */
export function pagesMissingText(params: JsonObject, w: NoticeWords): string | undefined {
  const { date, missing_pages: pages } = params
  const day = w.yearDayOf(date)
  if (!day || Number(String(date).trim().slice(0, 4)) < 1) return undefined
  if (!Array.isArray(pages) || !pages.length || pages.length > 200) return undefined
  const seen = new Set<unknown>()
  for (const page of pages) {
    if (!isJsonObject(page) || Object.keys(page).some((key) => key !== 'page_no' && key !== 'size_ml')) return undefined
    // One bad entry drops the whole list, and so does a page number that comes twice, even with
    // another size.
    if (!isWholeFrom(page.page_no, 1) || seen.has(page.page_no)) return undefined
    if ('size_ml' in page && !isWholeFrom(page.size_ml, 1)) return undefined
    seen.add(page.page_no)
  }
  const names = pages.map((page) => pageOfSize(page.page_no, page.size_ml, w))
  return w.configText('message.sale_pages_missing', { date: day, pages: names.join('; ') })
}

/**
 * A size of 0 is left out like a missing one.
 */
export const pageOfSize = (page: number, size: number | undefined, w: NoticeWords): string =>
  (size ? `${size} mL · ` : '') + w.notices.pageNumber(String(page))

export function startOf(firstRow: unknown, { of }: NoticeWords): string {
  const t = of(saleSheetNoticeTexts)
  const first = atLeastOne(firstRow)
  return first ? t.startsAtRow(first) : t.continuedPage
}

export function atLeastOne(value: unknown): number | undefined {
  const number = readWholeNumber(value)
  return number !== undefined && number >= 1 ? number : undefined
}
