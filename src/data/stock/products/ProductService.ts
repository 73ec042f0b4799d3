import { InApp } from '#core/InApp.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readInPieces } from '#core/server/readInPieces.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { getStock } from '#data/stock/stock/Stock.ts'
import {
  type Product,
  productsPage,
  readBrandList,
  readCategoryList,
  readProduct,
  readSizesWithCounts,
} from './Product.ts'

const PATH = '/api/inventory/products'
/** More than any shop has. */
export const ALL_PRODUCTS = 4000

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

/** The firm's products on the server, read strictly: they may be booked. For a look at the prices alone: `productMrps`. */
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
  async getAll(
    shopId: string | undefined,
    filters: Pick<ProductQuery, 'purchasePriority'> = {},
  ): Promise<readonly Product[] | undefined> {
    const { data: first } = await this.getProducts({ ...filters, shopId, limit: ALL_PRODUCTS })
    if (!first) return undefined
    // Some servers give fewer at once than they were asked for.
    const limit = first.products.length
    let { products } = first
    for (let page = 2; products.length < first.total; page++) {
      const { data } = await this.getProducts({ ...filters, shopId, limit, page })
      const known = new Set(products.map(({ id }) => id))
      const more = data?.products.filter(({ id }) => !known.has(id)) ?? []
      if (more.length === 0) return undefined
      products = [...products, ...more]
    }
    return products
  }

  getStock = (shopId?: string) => getStock(this.#server, shopId)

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
  updateProductPricing = (product: string, mrp: number, id: EntryId) =>
    this.#server.put(apiPath`/api/inventory/products/${product}/pricing`, {
      body: withRequestId({ mrp }, id),
      read: (json) => isJsonObject(json) && json.status === 'pending',
    })
}

const shopQuery = (shopId: string | undefined): Record<string, string> => (shopId ? { shop_id: shopId } : {})

function categoryQuery({ categoryId, categoryIds }: OfCategories): Record<string, string> {
  if (categoryIds?.length) return { category_ids: categoryIds.join(',') }
  return categoryId ? { category_id: categoryId } : {}
}
