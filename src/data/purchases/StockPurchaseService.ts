/*
 * Lists the firm's stock purchases page by page, sends new ones, and approves or rejects those
 * that wait. Both lists go through one reader that accepts two shapes of answer, while the calls
 * about a single purchase read one object. Creating is the only call that judges the answer itself
 * and words its message; the others hand on what ApiClient gives them.
 */
import type { App } from '#core/App.ts'
import { asWhole } from '#core/json/convert.ts'
import { isJsonObject, listOf, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type CreateStockPurchaseRequest, writtenPurchaseRequest } from './newPurchase.ts'
import { readStockPurchase, type StockPurchase, type StockPurchaseStatus } from './StockPurchase.ts'

const PATH = '/api/inventory/purchases'
/**
 * Sent as the limit by both lists, and assumed when an answer names no limit of its own.
 */
const PAGE = 20

export interface StockPurchaseListResponse {
  readonly purchases: readonly StockPurchase[]
  /** On all pages. */
  readonly total: number
  readonly limit: number
}

export interface PurchaseQuery {
  /** Every shop unless given. */
  readonly shopId?: string | undefined
  readonly status?: StockPurchaseStatus | undefined
  readonly from?: IsoDay | undefined
  readonly to?: IsoDay | undefined
}

export class StockPurchaseService {
  readonly #server: ApiClient

  constructor(app: App) {
    this.#server = app.get(ApiClient)
  }

  getPendingApprovals(page: number, shopId?: string) {
    const query = { status: 'pending', page: String(page), limit: String(PAGE), ...(shopId && { shop_id: shopId }) }
    return this.#server.get(`${PATH}/pending`, { query, read: readPurchases })
  }

  /** All that was bought, also what still waits; the newest first. */
  getPurchaseHistory(page: number, { shopId, status, from, to }: PurchaseQuery = {}) {
    // This list counts by offset, where the pending one sends the page number: page 1 starts at 0
    // and page 3 at 40.
    const query = {
      limit: String(PAGE),
      offset: String((page - 1) * PAGE),
      ...(shopId && { shop_id: shopId }),
      ...(status && { status }),
      ...(from && { from }),
      ...(to && { to }),
    }
    return this.#server.get(PATH, { query, read: readPurchases })
  }

  /** The server makes a second purchase of a repeat: its form saves it by a `SureSave`. */
  async createPurchaseRequest(request: CreateStockPurchaseRequest): Promise<ApiResponse<StockPurchase>> {
    const body = writtenPurchaseRequest(request)
    const answer = await this.#server.post(PATH, { body, read: objectOf(readStockPurchase) })
    const { isSuccess, data, message } = answer
    // A success without a purchase in it counts as a failure too, since the status is needed
    // below. The server's own message goes before the general one.
    if (!isSuccess || !data) {
      return new ApiResponse({ ...answer, success: false, message: message || 'Failed to create purchase request' })
    }
    // Here the server's message is replaced: only 'approved' means that the stock has grown, and
    // any other status is told as waiting.
    const isInStock = data.status === 'approved'
    const said = isInStock ? 'Stock added successfully' : 'Purchase request submitted for approval'
    return new ApiResponse({ ...answer, message: said })
  }

  approvePurchase = (id: string) =>
    this.#server.post(apiPath`/api/inventory/purchases/${id}/approve`, { body: {}, read: objectOf(readStockPurchase) })

  rejectPurchase = (id: string, reason: string) =>
    this.#server.post(apiPath`/api/inventory/purchases/${id}/reject`, {
      body: { reason },
      read: objectOf(readStockPurchase),
    })
}

/** Older servers answer the list alone. */
function readPurchases(json: unknown): StockPurchaseListResponse {
  // A bare list is wrapped so that both shapes are read alike. If it holds 7 purchases, the total
  // becomes 7 and the limit 20; anything that has no list gives no purchases.
  const answer = isJsonObject(json) ? json : { purchases: json }
  const purchases = Array.isArray(answer.purchases) ? listOf(readStockPurchase, 'skip')(answer.purchases) : []
  const { total, limit } = isJsonObject(json) ? json : {}
  return { purchases, total: asWhole(total) ?? purchases.length, limit: asWhole(limit) ?? PAGE }
}
