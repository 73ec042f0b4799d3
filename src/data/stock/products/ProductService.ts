import { nextTask } from '#core/async/nextTask.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, listOf, type Read } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readStockRecord } from '#data/stock/stock/Stock.ts'
import {
  listUnder,
  type Product,
  productsPage,
  readBrandList,
  readCategoryList,
  readProduct,
  readSizesWithCounts,
} from './Product.ts'

const PATH = '/api/inventory/products'
/** More than any shop has. */
const ALL = 4000

interface OfCategories {
  /** Every shop unless given. */
  readonly shopId?: string | undefined
  readonly categoryId?: string | undefined
  /** Several at once; then the single one doesn't count. */
  readonly categoryIds?: readonly string[] | undefined
}

export interface ProductFilters extends OfCategories {
  readonly size?: string | undefined
  readonly search?: string | undefined
  /** What one buys first comes first. */
  readonly purchasePriority?: boolean | undefined
}

export interface ProductQuery extends ProductFilters {
  readonly limit: number
  /** From 1. */
  readonly page?: number | undefined
  /** Only what is still sold. */
  readonly isActive?: boolean | undefined
}

/** The firm's products on the server. */
export class ProductService extends InApp {
  readonly #server = this.app.get(ApiClient)

  getProducts({ limit, page = 1, ...filters }: ProductQuery) {
    const query = {
      offset: String((page - 1) * limit),
      limit: String(limit),
      ...(filters.search && { search: filters.search }),
      ...categoryQuery(filters),
      ...(filters.isActive && { is_active: 'true' }),
      ...(filters.shopId && { shop_id: filters.shopId }),
      ...(filters.size && { size: filters.size.toUpperCase() }),
      ...(filters.purchasePriority && { purchase_priority: 'true' }),
    }
    return readInPieces(this.#server.get(PATH, { query }), 'products', readProduct, (products, json) =>
      productsPage({ page, limit }, json, products),
    )
  }

  /** undefined unless these are certainly all that the shop has: for whoever looks what has become of one. */
  async getAll(shopId: string | undefined): Promise<readonly Product[] | undefined> {
    const { success, data } = await this.getProducts({ shopId, limit: ALL })
    return success && data && data.products.length >= data.total ? data.products : undefined
  }

  getStock = (shopId?: string) =>
    readInPieces(
      this.#server.get('/api/inventory/stock', { query: shopQuery(shopId) }),
      'stocks',
      readStockRecord,
      (stocks) => stocks,
    )

  getAvailableSizes = (of: OfCategories = {}) =>
    this.#server.get(`${PATH}/sizes`, {
      query: { ...categoryQuery(of), ...shopQuery(of.shopId) },
      read: readSizesWithCounts,
    })

  getCategories = (shopId?: string) =>
    this.#server.get('/api/inventory/categories', { query: shopQuery(shopId), read: readCategoryList })

  getBrands = () => this.#server.get('/api/inventory/brands', { read: readBrandList })

  deleteProduct = (id: string) => this.#server.delete(apiPath`/api/inventory/products/${id}`)

  /** Answers whether the new price waits for a manager. */
  updateProductPricing = (id: string, mrp: number) =>
    this.#server.put(apiPath`/api/inventory/products/${id}/pricing`, {
      body: { mrp },
      read: (json) => isJsonObject(json) && json.status === 'pending',
    })
}

/** So many are read before a tap gets its turn. */
const PIECE = 100

/** A shop has thousands of them: read in one go they would hold the page. One that can't be read makes it all fail. */
async function readInPieces<T, Whole>(
  asked: Promise<ApiResponse>,
  key: string,
  readOne: Read<T>,
  whole: (all: readonly T[], json: unknown) => Whole,
): Promise<ApiResponse<Whole>> {
  const answer = await asked
  if (!answer.success) return answer as ApiResponse<never>
  try {
    const found = listUnder(key, answer.data)
    const list: readonly unknown[] = Array.isArray(found) ? found : []
    const read: T[] = []
    for (let at = 0; at < list.length; at += PIECE) {
      if (at > 0) await nextTask()
      read.push(...listOf(readOne)(list.slice(at, at + PIECE)))
    }
    return new ApiResponse<Whole>({ ...answer, data: whole(read, answer.data) })
  } catch (error) {
    AppLogger.error(`The ${key} can't be read`, error)
    return new ApiResponse<Whole>({ success: false, reason: 'unreadable', error: String(error) })
  }
}

const shopQuery = (shopId: string | undefined): Record<string, string> => (shopId ? { shop_id: shopId } : {})

function categoryQuery({ categoryId, categoryIds }: OfCategories): Record<string, string> {
  if (categoryIds?.length) return { category_ids: categoryIds.join(',') }
  return categoryId ? { category_id: categoryId } : {}
}
