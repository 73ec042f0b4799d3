import { InApp } from '#core/InApp.ts'
import { asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, listOf, objectOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type CreateStockPurchaseRequest, writtenPurchaseRequest } from './newPurchase.ts'
import { readStockPurchase, type StockPurchase, type StockPurchaseStatus } from './StockPurchase.ts'

const PATH = '/api/inventory/purchases'
/** So many come with one page. */
export const PURCHASES_AT_ONCE = 20
const PHOTOS_AT_ONCE = 5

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

export class StockPurchaseService extends InApp {
  readonly #server = this.app.get(ApiClient)

  getPendingApprovals(page: number, shopId?: string) {
    const query = {
      status: 'pending',
      page: String(page),
      limit: String(PURCHASES_AT_ONCE),
      ...(shopId && { shop_id: shopId }),
    }
    return this.#server.get(`${PATH}/pending`, { query, read: readPurchases })
  }

  /** All that was bought, also what still waits; the newest first. */
  getPurchaseHistory = (page: number, query: PurchaseQuery = {}) =>
    this.getPurchases((page - 1) * PURCHASES_AT_ONCE, PURCHASES_AT_ONCE, query)

  /** The same from any one on. The server may answer fewer than `limit`. */
  getPurchases(offset: number, limit: number, { shopId, status, from, to }: PurchaseQuery) {
    const query = {
      limit: String(limit),
      offset: String(offset),
      ...(shopId && { shop_id: shopId }),
      ...(status && { status }),
      ...(from && { from }),
      ...(to && { to }),
    }
    return this.#server.get(PATH, { query, read: readPurchases })
  }

  /** The server makes a second purchase of a repeat: its form saves it by a `SureSave`. */
  createPurchaseRequest = (
    request: CreateStockPurchaseRequest,
    id: EntryId,
  ): Promise<ApiResponse<StockPurchase | undefined>> =>
    this.#server.post(PATH, { body: withRequestId(writtenPurchaseRequest(request), id), read: readIfPossible })

  approvePurchase = (purchase: string, id: EntryId) => this.#decide(purchase, 'approve', {}, id)

  rejectPurchase = (purchase: string, reason: string, id: EntryId) => this.#decide(purchase, 'reject', { reason }, id)

  cancelPurchase = (purchase: string, id: EntryId) => this.#decide(purchase, 'cancel', {}, id)

  #decide = (purchase: string, step: string, said: object, id: EntryId) =>
    this.#server.post(apiPath`/api/inventory/purchases/${purchase}/${step}`, {
      body: withRequestId(said, id),
      read: objectOf(readStockPurchase),
    })

  /** Answers an address for each, in their order; undefined for those that didn't arrive. */
  async uploadReceiptImages(photos: readonly File[]): Promise<readonly (string | undefined)[]> {
    const addresses: (string | undefined)[] = []
    for (let at = 0; at < photos.length; at += PHOTOS_AT_ONCE) {
      const some = photos.slice(at, at + PHOTOS_AT_ONCE)
      const options = { fileFieldName: 'images', read: readAddresses }
      const { success, data = [] } = await this.#server.uploadFile(`${PATH}/upload-images`, some, options)
      addresses.push(...some.map((_, place) => (success && data[place]) || undefined))
    }
    return addresses
  }
}

/** Nobody may take a purchase that was made for one that failed, only because its answer is odd. */
function readIfPossible(json: unknown): StockPurchase | undefined {
  const fields = new JsonFields(json)
  try {
    return readStockPurchase(fields)
  } catch (error) {
    AppLogger.error('A purchase was made, but can’t be read', error)
    return undefined
  }
}

const readAddresses = (json: unknown): readonly (string | undefined)[] =>
  isJsonObject(json) && Array.isArray(json.image_urls) ? json.image_urls.map(asText) : []

/** Older servers answer the list alone. */
function readPurchases(json: unknown): StockPurchaseListResponse {
  const answer = isJsonObject(json) ? json : { purchases: json }
  const purchases = Array.isArray(answer.purchases) ? listOf(readStockPurchase, 'skip')(answer.purchases) : []
  const { total, limit } = isJsonObject(json) ? json : {}
  return { purchases, total: asWhole(total) ?? purchases.length, limit: asWhole(limit) ?? PURCHASES_AT_ONCE }
}
