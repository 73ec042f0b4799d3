/*
 * Reads the requests to change a product's price or name, and builds the decision that approves or
 * rejects one of them. The decision uses the same list call as the screens would, once per status,
 * to find out where a request stands now.
 */
import type { App } from '#core/App.ts'
import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { listedStatus, type RequestStatus, StockDecision } from './StockDecision.ts'

/** A new MRP, in rupees, or a new name that somebody asks for. */
export type ProductChangeRequest = Readonly<ReturnType<typeof readProductChange>>

/**
 * Missing ids and product texts become '', but an empty proposed name or requester becomes
 * undefined, so a pure price change has no proposed name.
 */
const readProductChange = (json: JsonFields) => ({
  id: json.anyText('id') ?? '',
  productId: json.anyText('product_id') ?? '',
  productName: json.anyText('product_name') ?? '',
  size: json.anyText('size') ?? '',
  currentMrp: json.anyNumber('current_mrp'),
  proposedMrp: json.anyNumber('proposed_mrp'),
  proposedName: json.anyText('proposed_name') || undefined,
  requestedBy: json.anyText('requested_by') || undefined,
  requestedByName: json.anyText('requested_by_name') ?? '',
  createdAt: json.anyDateTime('created_at'),
})

function readProductChanges(json: unknown): ProductChangeRequest[] {
  // The list lies under `requests`. An answer of another shape gives an empty list and no error.
  const list = isJsonObject(json) ? json.requests : undefined
  return Array.isArray(list) ? listOf(readProductChange, 'skip')(list) : []
}

export const getProductChanges = (server: ApiClient, status: RequestStatus = 'pending') =>
  server.get('/api/inventory/product-change-requests', {
    query: { status, page_size: '100' },
    read: readProductChanges,
  })

/** Approving changes the product in all shops of the firm. */
export function productChangeDecision(app: App, id: string): StockDecision {
  const server = app.get(ApiClient)
  // The reason goes along only with a rejection; an approval posts an empty body.
  return new StockDecision(app, {
    send: (end, reason) =>
      end === 'approved'
        ? server.post(apiPath`/api/inventory/product-change-requests/${id}/approve`, { body: {} })
        : server.post(apiPath`/api/inventory/product-change-requests/${id}/reject`, { body: { reason } }),
    statusNow: () =>
      listedStatus(id, async (status) => {
        // A failed call gives undefined, which keeps it apart from an empty list: that one says
        // that no request has this status.
        const { success, data = [] } = await getProductChanges(server, status)
        return success ? data.map((one) => one.id) : undefined
      }),
  })
}
