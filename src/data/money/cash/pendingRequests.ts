import type { ApiClient } from '#core/server/ApiClient.ts'
import { readCashRequests } from './CashRequest.ts'

/** In a file of its own: the home counts these requests long before it needs the rest of `CashClient`. */
export const pendingRequests = (server: ApiClient, shopId?: string) =>
  server.get('/api/finance/cash/requests/pending', {
    ...(shopId && { query: { shop_id: shopId } }),
    read: readCashRequests,
  })
