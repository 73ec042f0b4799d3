import { isJsonObject, listOf, objectOf } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { type DailySalesRecord, readDailySalesRecord } from './DailySalesRecord.ts'

const MOST_COUNTED = 50

/** The sales that wait for approval; more than fifty aren't counted. */
export const pendingSales = (server: ApiClient) =>
  server.get('/api/sales/daily-sales', {
    query: { status: 'pending', page_size: String(MOST_COUNTED) },
    read: readRecords,
  })

export const dailySale = (server: ApiClient, id: string) =>
  server.get(apiPath`/api/sales/daily-sales/${id}`, { read: objectOf(readDailySalesRecord) })

/** The server has had several names for the list. */
function readRecords(json: unknown): DailySalesRecord[] {
  const answer = isJsonObject(json) ? json : {}
  const lists = [json, answer.records, answer.daily_sales, answer.data, answer.items]
  return listOf(readDailySalesRecord, 'skip')(lists.find(Array.isArray) ?? [])
}
