import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { openRequestsFor } from '#data/money/cash/CashRequest.ts'
import { pendingRequests } from '#data/money/cash/pendingRequests.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { allPendingSales } from '#data/sales/sales/dailySalesCalls.ts'

/** What waits for approval in one shop. */
export interface WaitingSales {
  readonly count: number
  /** Missing while only the count is remembered. */
  readonly newest?: DailySalesRecord | undefined
}

/** The sales that wait for approval, by shop; nothing when the server doesn't say. */
export async function countPendingSales(app: App): Promise<ReadonlyMap<string, WaitingSales> | undefined> {
  const waiting = await allPendingSales(app.get(ApiClient))
  const shops = waiting && Map.groupBy(waiting, ({ shopId }) => shopId)
  return shops && new Map([...shops].map(([id, sales]) => [id, { count: sales.length, newest: sales[0] }]))
}

/** How many people wait for cash from this user. */
export async function countCashRequests(app: App): Promise<number | undefined> {
  const { data } = await pendingRequests(app.get(ApiClient))
  return data && openRequestsFor(data, app.session.getUserId() ?? '', app.get(ServerClock).now()).length
}
