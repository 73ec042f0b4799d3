import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { openRequestsFor } from '#data/cash/CashRequest.ts'
import { pendingRequests } from '#data/cash/pendingRequests.ts'
import { pendingSales } from '#data/sales/dailySalesCalls.ts'

/** How many sales wait for approval, by shop; nothing when the server doesn't say. */
export async function countPendingSales(app: App): Promise<ReadonlyMap<string, number> | undefined> {
  const { data } = await pendingSales(app.get(ApiClient))
  if (!data) return undefined
  const counts = new Map<string, number>()
  for (const { shopId } of data) counts.set(shopId, (counts.get(shopId) ?? 0) + 1)
  return counts
}

/** How many people wait for cash from this user. */
export async function countCashRequests(app: App): Promise<number | undefined> {
  const { data } = await pendingRequests(app.get(ApiClient))
  return data && openRequestsFor(data, app.session.getUserId() ?? '', app.get(ServerClock).now()).length
}
