import { nextTask } from '#core/async/nextTask.ts'
import { asWhole } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject, listOf, objectOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DailySalesRecord, readDailySalesRecord } from './DailySalesRecord.ts'
import { type DinKaJod, dayTotalFromSummary } from './dayTotals.ts'

/** So many sales that wait are asked for at first: most firms never have more. */
const FEW = 50
export const FULL_PAGE = 100
export const MOST_LIST_PAGES = 20
const LISTS = ['records', 'daily_sales', 'data', 'items']
const PATH = '/api/sales/daily-sales'
const AT_ONCE = 10

/** "start_date" and "end_date", and perhaps a "status"; empty for all. */
export type SalesWindowQuery = Readonly<Record<string, string>>

/** A page of sales with what the server tells of all of them. */
export interface SalesPage {
  /** undefined: the answer holds no list. */
  readonly records: readonly DailySalesRecord[] | undefined
  readonly totalCount: number | undefined
  readonly totalPages: number | undefined
  readonly totals: DinKaJod | undefined
  /** What else it says. */
  readonly json: JsonObject
}

/** Every sale that could be read of some days. */
export interface AllSales extends SalesPage {
  readonly records: readonly DailySalesRecord[]
  /** None is missing: only then do their sums mean anything. */
  readonly isWhole: boolean
}

const PENDING = { status: 'pending' }

/** `read` isn't asked about an answer that is null. */
async function listed<T>(server: ApiClient, query: SalesWindowQuery, read: (json: unknown) => T) {
  const answer = await server.get(PATH, { query, read })
  return answer.success && answer.data === undefined ? new ApiResponse({ ...answer, data: read(null) }) : answer
}

/** The newest sales that wait for approval. */
export const pendingSales = (server: ApiClient) =>
  listed(server, { ...PENDING, page_size: String(FEW) }, (json) => readRecords(json) ?? [])

/** All of them: a firm of many shops has more after a holiday. undefined: nobody knows. */
export async function allPendingSales(server: ApiClient): Promise<readonly DailySalesRecord[] | undefined> {
  const { data: newest } = await pendingSales(server)
  if (!newest || newest.length < FEW) return newest
  return (await fetchAllDailySalesPages(server, '', PENDING))?.records ?? newest
}

/** Said to whoever would write over it, or approve it, without having seen that. */
export const CHANGED_MEANWHILE = new ApiResponse({ success: false, statusCode: 400, reason: 'changed' })

export const dailySale = (server: ApiClient, id: string) =>
  server.get(apiPath`/api/sales/daily-sales/${id}`, { read: objectOf(readDailySalesRecord) })

/**
 * The refusal for whoever would approve a sale, or write over it, that is no longer as he has seen it: his list may have
 * stood open for long, or a colleague looks at the same one. `isAsSeen` gets it as it is now, and its own JSON.
 */
export async function refusalIfChanged(
  server: ApiClient,
  id: string,
  isAsSeen: (now: DailySalesRecord, json: JsonObject) => boolean,
  refusal = CHANGED_MEANWHILE,
): Promise<ApiResponse | undefined> {
  const { data, statusCode } = await server.get(apiPath`/api/sales/daily-sales/${id}`, {
    // Asked again and again on a bad line, it would hold him up for minutes.
    once: true,
    read: objectOf((sale) => ({ now: readDailySalesRecord(sale), json: sale.json })),
  })
  if (!data) return statusCode === 404 ? undefined : ApiResponse.notSent()
  return isAsSeen(data.now, data.json) ? undefined : refusal
}

interface WantedPage {
  readonly page?: number
  readonly size: number
  readonly window?: SalesWindowQuery
}

/** Of every shop that the user may see, unless one is named. */
export const salesPage = (server: ApiClient, shopId: string, wanted: WantedPage) =>
  listed(server, pageQuery(shopId, wanted), (json) => readPage(json, readRecords(json)))

const pageQuery = (shopId: string, { page, size, window }: WantedPage) => ({
  ...(shopId && { shop_id: shopId }),
  ...window,
  ...(page && { page: String(page) }),
  page_size: String(size),
})

/**
 * Page after page. Long sheets come without all their lines: those are read by `readScopedSaleLines`, or in the classic
 * interface by `PeriodSales`. undefined: one of them can't be had, or nobody waits any more. A sheet that is entered meanwhile
 * pushes an old one onto the next page; it counts once.
 */
export async function fetchAllDailySalesPages(
  server: ApiClient,
  shopId: string,
  window: SalesWindowQuery,
  isWanted = () => true,
  mostPages = MOST_LIST_PAGES,
): Promise<AllSales | undefined> {
  let first: SalesPage | undefined
  const records = new Map<string | DailySalesRecord, DailySalesRecord>()
  for (let page = 1; ; page++) {
    if (!isWanted()) return undefined
    const query = pageQuery(shopId, { page, size: FULL_PAGE, window })
    const { data, success } = await server.get(PATH, { query })
    const found = success && (await readInPieces(data ?? null))
    if (!found) return undefined
    first ??= found
    const before = records.size
    for (const record of found.records ?? []) records.set(record.id || record, record)
    const { totalPages, totalCount } = first
    const isCounted = totalPages !== undefined || totalCount !== undefined
    // A server that counts nothing fills its pages, at least.
    const isShort = (listedSales(data ?? null)?.length ?? FULL_PAGE) < FULL_PAGE
    const isLast = !isCounted ? isShort : totalPages === undefined ? records.size >= totalCount! : page >= totalPages
    if (isLast || page === mostPages || records.size === before) {
      const all = [...records.values()]
      return {
        ...first,
        records: all,
        isWhole: first.records !== undefined && (isCounted ? holdsAll({ ...first, records: all }, page) : isShort),
      }
    }
  }
}

/** Whether these are all sales, after so many pages. */
export function holdsAll({ records, totalCount, totalPages }: Omit<SalesPage, 'totals' | 'json'>, pages = 1): boolean {
  if (!records) return false
  if (totalCount !== undefined) return records.length >= totalCount
  return totalPages === undefined ? records.length < FULL_PAGE : totalPages <= pages
}

/** Every sale of one day; undefined when one of them can't be had. */
export async function salesOfDay(server: ApiClient, shopId: string, day: IsoDay) {
  const all = await fetchAllDailySalesPages(server, shopId, { start_date: day, end_date: day })
  // The server's days begin elsewhere.
  return all?.isWhole ? { records: recordsOfDay(all.records, day), totals: all.totals } : undefined
}

export const recordsOfDay = (records: readonly DailySalesRecord[], day: IsoDay): DailySalesRecord[] =>
  records.filter(({ recordDate }) => recordDate === day)

/** On a slow phone a whole page of long sheets would hold up the finger. undefined: it can't be read. */
async function readInPieces(json: unknown): Promise<SalesPage | undefined> {
  const list = listedSales(json)
  const records: DailySalesRecord[] = []
  try {
    for (let at = 0; list && at < list.length; at += AT_ONCE) {
      await nextTask()
      records.push(...(readRecords(list.slice(at, at + AT_ONCE)) ?? []))
    }
    return readPage(json, list && records)
  } catch (error) {
    AppLogger.error('A page of sales can’t be read', error)
    return undefined
  }
}

function readPage(json: unknown, records: SalesPage['records']): SalesPage {
  const answer: JsonObject = isJsonObject(json) ? json : {}
  return {
    records,
    totalCount: asWhole(answer.total_count),
    totalPages: asWhole(answer.total_pages),
    totals: dayTotalFromSummary(answer),
    json: answer,
  }
}

function readRecords(json: unknown): DailySalesRecord[] | undefined {
  const list = listedSales(json)
  return list && listOf(readDailySalesRecord, 'skip')(list)
}

/** The server has had several names for the list. Of a day without sales it is null, or the whole answer is. */
export function listedSales(json: unknown): readonly unknown[] | undefined {
  const answer: JsonObject = isJsonObject(json) ? json : {}
  const lists = [json, ...LISTS.map((name) => answer[name])]
  return lists.find(Array.isArray) ?? (lists.includes(null) && !asWhole(answer.total_count) ? [] : undefined)
}
