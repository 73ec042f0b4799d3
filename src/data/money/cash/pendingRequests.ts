import type { ApiClient } from '#core/server/ApiClient.ts'
import { readCashRequests } from './CashRequest.ts'

/** By itself, since the home counts them long before it needs all else of cash. */
export const pendingRequests = (server: ApiClient, shopId?: string) =>
  server.get('/api/finance/cash/requests/pending', {
    ...(shopId && { query: { shop_id: shopId } }),
    read: readCashRequests,
  })
