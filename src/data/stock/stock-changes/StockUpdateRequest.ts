import type { App } from '#core/App.ts'
import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import {
  listedDecision,
  type MayApprove,
  type RequestStatus,
  type StockDecision,
} from '#data/stock/products/StockDecision.ts'

/** A new figure that somebody asks for. */
export type StockUpdateRequest = Readonly<ReturnType<typeof readStockUpdate>>

export function readStockUpdate(json: JsonFields) {
  const product = json.object('product', (fields) => fields, 'skip')
  return {
    id: json.anyText('id') ?? '',
    productId: product?.anyText('id') ?? json.anyText('product_id') ?? '',
    /** '' when nobody knows it. */
    productName: product?.anyText('name') ?? '',
    /** When it was asked for. */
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

/** How many bottles of each product stand in the shop now; undefined when that can't be had. */
export async function bottlesNow(app: App, shopId?: string): Promise<ReadonlyMap<string, number> | undefined> {
  const { success, data } = await app.get(ProductService).getStock(shopId)
  return success && data ? new Map(data.map(({ productId, quantity }) => [productId, quantity])) : undefined
}

/** How many bottles of a product each shop has now; undefined where that can't be had. */
export async function bottlesInShops(app: App, productId: string) {
  const selection = app.get(ShopSelectionProvider)
  await selection.ensureLoaded()
  return Promise.all(
    selection.shops.map(async ({ id, name }) => {
      const shelf = await bottlesNow(app, id)
      return { id, name, bottles: shelf && (shelf.get(productId) ?? 0) }
    }),
  )
}

/** What stands there of a request's product; undefined when the request doesn't say of which. */
export const standingNow = (
  { productId }: StockUpdateRequest,
  shelf: ReadonlyMap<string, number>,
): number | undefined => (productId ? (shelf.get(productId) ?? 0) : undefined)

/** These requests, each with what stands there now, where that can be had. */
export async function getStockUpdatesNow(app: App, status: RequestStatus, shopId?: string) {
  const [answer, shelf] = await Promise.all([
    getStockUpdates(app.get(ApiClient), status, shopId),
    status === 'pending' ? bottlesNow(app, shopId) : undefined,
  ])
  return new ApiResponse({
    ...answer,
    data: answer.data?.map((one) => ({ ...one, now: shelf && standingNow(one, shelf) })),
  })
}

interface Of {
  readonly shopId?: string | undefined
  readonly mayApprove?: MayApprove
}

/** Approving sets the shelf to the requested figure. */
export const stockUpdateDecision = (app: App, id: string, { shopId, mayApprove }: Of = {}): StockDecision =>
  listedDecision(app, id, {
    kind: 'stock-update-requests',
    method: 'put',
    mayApprove,
    list: (status) => getStockUpdates(app.get(ApiClient), status, shopId),
  })
