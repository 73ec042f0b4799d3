import { isJsonObject, type JsonObject, listOf, objectOf } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DailySalesRecord, readDailySalesRecord } from './DailySalesRecord.ts'
import { type DinKaJod, dayTotalFromSummary, readCount } from './dayTotals.ts'

const MOST_COUNTED = 50
const DAY_PAGE = 100
const MOST_PAGES = 5
const LISTS = ['records', 'daily_sales', 'data', 'items']

/** A page of sales with what the server tells of all of them. */
export interface SalesPage {
  /** undefined: the answer holds no list. */
  readonly records: readonly DailySalesRecord[] | undefined
  readonly totalPages: number | undefined
  readonly totals: DinKaJod | undefined
}

/** The sales that wait for approval; more than fifty aren't counted. */
export const pendingSales = (server: ApiClient) =>
  server.get('/api/sales/daily-sales', {
    query: { status: 'pending', page_size: String(MOST_COUNTED) },
    read: (json) => readRecords(json) ?? [],
  })

export const dailySale = (server: ApiClient, id: string) =>
  server.get(apiPath`/api/sales/daily-sales/${id}`, { read: objectOf(readDailySalesRecord) })

/** `start_date` and `end_date` bound it; without them all days count. */
export const salesPage = (
  server: ApiClient,
  shopId: string,
  more: { page?: number; size: number; window?: Readonly<Record<string, string>> },
) =>
  server.get('/api/sales/daily-sales', {
    query: {
      shop_id: shopId,
      ...more.window,
      ...(more.page && { page: String(more.page) }),
      page_size: String(more.size),
    },
    read: readPage,
  })

/** Every sale of one day; undefined when a page of it can't be had. */
export async function salesOfDay(server: ApiClient, shopId: string, day: IsoDay) {
  const window = { start_date: day, end_date: day }
  const records: DailySalesRecord[] = []
  let totals: DinKaJod | undefined
  for (let page = 1, pages = 1; page <= Math.min(pages, MOST_PAGES); page++) {
    const { data } = await salesPage(server, shopId, { page, size: DAY_PAGE, window })
    if (!data?.records) return undefined
    records.push(...data.records)
    totals ??= data.totals
    pages = data.totalPages ?? 1
  }
  // The server's days begin elsewhere.
  return { records: recordsOfDay(records, day), totals }
}

export const recordsOfDay = (records: readonly DailySalesRecord[], day: IsoDay): DailySalesRecord[] =>
  records.filter(({ recordDate }) => recordDate === day)

function readPage(json: unknown): SalesPage {
  const answer: JsonObject = isJsonObject(json) ? json : {}
  return { records: readRecords(json), totalPages: readCount(answer.total_pages), totals: dayTotalFromSummary(answer) }
}

/** The server has had several names for the list. */
function readRecords(json: unknown): DailySalesRecord[] | undefined {
  const answer: JsonObject = isJsonObject(json) ? json : {}
  const list = [json, ...LISTS.map((name) => answer[name])].find(Array.isArray)
  return list && listOf(readDailySalesRecord, 'skip')(list)
}
