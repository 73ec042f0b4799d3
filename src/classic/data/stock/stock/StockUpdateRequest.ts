import type { App } from '#core/App.ts'
import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { listedStatus, type RequestStatus, StockDecision } from './StockDecision.ts'

/** A new figure that somebody asks for. */
export type StockUpdateRequest = Readonly<ReturnType<typeof readStockUpdate>>

export function readStockUpdate(json: JsonFields) {
  const product = json.object('product', (fields) => fields, 'skip')
  return {
    id: json.anyText('id') ?? '',
    productName: product ? (product.anyText('name') ?? 'Unknown') : 'Unknown Product',
    currentQty: json.anyWhole('current_qty') ?? 0,
    requestedQty: json.anyWhole('requested_qty') ?? 0,
    reason: json.anyText('reason') ?? '',
    notes: json.anyText('notes') ?? '',
    /** Only what is "pending" can be decided. */
    status: json.anyText('status') ?? 'pending',
  }
}

/** The list lies under `data`, inside the answer's own `data`. Older servers answer the list alone. */
function readStockUpdates(json: unknown): StockUpdateRequest[] {
  const list = isJsonObject(json) ? json.data : json
  return Array.isArray(list) ? listOf(readStockUpdate, 'skip')(list) : []
}

/** Of every shop unless one is given. */
export const getStockUpdates = (server: ApiClient, status: RequestStatus, shopId?: string) =>
  server.get('/api/inventory/stock-update-requests', {
    query: { ...(shopId && { shop_id: shopId }), status },
    read: readStockUpdates,
  })

/** Approving sets the shelf to the requested figure. */
export function stockUpdateDecision(app: App, id: string, shopId?: string): StockDecision {
  const server = app.get(ApiClient)
  return new StockDecision(app, {
    send: (end, reason) =>
      end === 'approved'
        ? server.put(apiPath`/api/inventory/stock-update-requests/${id}/approve`)
        : server.put(apiPath`/api/inventory/stock-update-requests/${id}/reject`, { body: { reason } }),
    statusNow: () =>
      listedStatus(id, async (status) => {
        const { success, data = [] } = await getStockUpdates(server, status, shopId)
        return success ? data.map((one) => one.id) : undefined
      }),
  })
}
