/*
 * Reads the firm's products, stock, sizes, categories and brands from the inventory API, and
 * deletes a product or changes its price. The reading methods hand ApiClient a reader that shapes
 * the JSON, and those with filters build a query of strings that leaves out what isn't given. Two
 * helpers at the end turn shop and category filters into query fields, so that several methods
 * name them alike. The service holds no state but the client it takes from the app.
 */
import type { App } from '#core/App.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readBrandList, readCategoryList, readProductsPage, readSizesWithCounts, readStockList } from './Product.ts'

const PATH = '/api/inventory/products'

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
export class ProductService {
  readonly #server: ApiClient

  constructor(app: App) {
    this.#server = app.get(ApiClient)
  }

  getProducts({ limit, page = 1, ...filters }: ProductQuery) {
    // The page becomes an offset: page 3 with a limit of 20 starts at 40. Spreading a falsy value
    // adds no field, so an empty search isn't sent, and isActive false sends no filter at all
    // instead of asking for inactive products.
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
    return this.#server.get(PATH, { query, read: readProductsPage({ page, limit }) })
  }

  getStock = (shopId?: string) =>
    this.#server.get('/api/inventory/stock', { query: shopQuery(shopId), read: readStockList })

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
      // Only an object whose status is exactly 'pending' reads as true; any other body reads as
      // false.
      read: (json) => isJsonObject(json) && json.status === 'pending',
    })
}

const shopQuery = (shopId: string | undefined): Record<string, string> => (shopId ? { shop_id: shopId } : {})

/**
 * Several ids win over the single one: ['b', 'c'] beside 'a' sends only category_ids=b,c. An empty
 * list counts as not given, so [] beside 'a' sends category_id=a.
 */
function categoryQuery({ categoryId, categoryIds }: OfCategories): Record<string, string> {
  if (categoryIds?.length) return { category_ids: categoryIds.join(',') }
  return categoryId ? { category_id: categoryId } : {}
}
