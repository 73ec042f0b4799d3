import { nextTask } from '#core/async/nextTask.ts'
import { asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { hasAllItems } from '#data/sales/sales/sheetRules.ts'
import { type DailySalesRecord, readDailySalesRecord } from './DailySalesRecord.ts'
import { FULL_PAGE, listedSales, MOST_LIST_PAGES, type SalesWindowQuery } from './dailySalesCalls.ts'
import { isInBooks } from './dayTotals.ts'
import type { V2SaleLine } from './V2SaleLine.ts'

/** So many sheets are checked in one go; on a slow phone a whole page of them would hold up the finger. */
const AT_ONCE = 25

function check(isRight: unknown, fault: string): asserts isRight {
  if (!isRight) throw new Error(fault)
}

/**
 * A sheet with everything that sums need. Usually an odd field counts as nothing; here that would make a total wrong
 * without a word.
 */
export function checkedRecord(json: unknown): DailySalesRecord {
  check(isJsonObject(json) && isCount(json.total_items), 'Incomplete sales record')
  const date = asText(json.record_date) ?? ''
  check(!Number.isNaN(Date.parse(date)), 'Incomplete sales record')
  const items = json.items ?? []
  check(Array.isArray(items), 'Invalid sales items')
  check(items.every(isWholeItem), 'Incomplete sales item')
  // Not by a `Date`: the phone may be in another zone.
  const recordDate = readIsoDay(date.slice(0, 10))
  check(recordDate === date.slice(0, 10), 'Invalid business date')
  return { ...readDailySalesRecord(new JsonFields(json)), recordDate: recordDate! }
}

const isCount = (value: unknown) => Number.isInteger(value) && (value as number) >= 0

const isWholeItem = (item: unknown) =>
  isJsonObject(item) &&
  typeof item.product_id === 'string' &&
  Number.isInteger(item.quantity) &&
  Number.isFinite(item.unit_price) &&
  Number.isFinite(item.total_amount)

/**
 * All that a shop has sold in some days, line by line, for sums that go down to the bottle. For sheets and their totals
 * take `fetchAllDailySalesPages`; classic reports have `PeriodSales`, which also fills up long sheets. Throws as soon as anything is odd: a wrong shop or day, a sheet
 * without all its goods, totals that change between two pages.
 */
export async function readScopedSaleLines(
  isCurrent: () => boolean,
  server: ApiClient,
  scope: SalesWindowQuery,
  shopId: string,
): Promise<readonly V2SaleLine[]> {
  const { start_date = '', end_date = '9', ...others } = scope
  check(shopId && Object.keys(others).length === 0, 'Invalid sales scope')
  const get = async (path: string, query: Record<string, string> = {}) => {
    check(isCurrent(), 'Expired sales scope')
    const { success, data } = await server.get(path, { query })
    check(isCurrent(), 'Expired sales scope')
    return success ? (data ?? null) : undefined
  }

  const whole = async (listed: DailySalesRecord) => {
    const data = await get(apiPath`/api/sales/daily-sales/${listed.id}`)
    check(data, 'Sales detail scope disagrees')
    const record = checkedRecord(data)
    const isSame = record.id === listed.id && record.shopId === shopId && record.recordDate === listed.recordDate
    check(isSame, 'Sales detail scope disagrees')
    return record
  }

  const records = new Map<string, DailySalesRecord>()
  const told: { total_count?: number | undefined; total_pages?: number | undefined } = {}
  for (let page = 1; ; page++) {
    check(page <= MOST_LIST_PAGES, 'Incomplete sales range')
    const query = { shop_id: shopId, ...scope, page: `${page}`, page_size: `${FULL_PAGE}` }
    const data = await get('/api/sales/daily-sales', query)
    const listed = listedSales(data)
    check(listed, 'Sales list unavailable')
    for (const name of ['total_count', 'total_pages'] as const) {
      const count = isJsonObject(data) ? asWhole(data[name]) : undefined
      check((count ?? 0) >= 0 && (told[name] === undefined || told[name] === count), 'Sales pagination changed')
      told[name] = count
    }
    for (const [place, json] of listed.entries()) {
      if (place % AT_ONCE === 0) await nextTask()
      const record = checkedRecord(json)
      check(record.id && !records.has(record.id) && record.shopId === shopId, 'Sales record scope disagrees')
      const isInside = record.recordDate >= start_date && record.recordDate <= end_date
      check(isInside, 'Sales record date disagrees')
      // The list may name only some of a sheet's goods.
      const complete = hasAllItems(record) ? record : await whole(record)
      check(complete.items.length === complete.totalItems, 'Incomplete sales items')
      records.set(record.id, complete)
    }
    const { total_count: count, total_pages: pages } = told
    check(count === undefined || records.size <= count, 'Sales count disagrees')
    const isLast =
      pages !== undefined ? page >= pages : count !== undefined ? records.size >= count : listed.length < FULL_PAGE
    if (isLast) break
    check(listed.length > 0, 'Sales pages ended early')
  }
  await nextTask()
  check(told.total_count === undefined || told.total_count === records.size, 'Incomplete sales range')
  return [...records.values()].filter(isInBooks).flatMap(linesOf)
}

const linesOf = (record: DailySalesRecord): V2SaleLine[] =>
  record.items
    .filter(({ quantity, totalAmount }) => quantity !== 0 || totalAmount !== 0)
    .map((item) => ({ record, item }))
