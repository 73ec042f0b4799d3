import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'

const PAGE = 2000
const MOST_PAGES = 5

/** In rupees, by product id. */
export type ProductMrps = ReadonlyMap<string, number>

/**
 * From the whole list of a shop's products; undefined when not all of it can be had, or nobody waits any more. It reads
 * two fields, and forgives what else is wrong with a product. `ProductService` asks for the same list, but reads all of a
 * product and refuses one with half its data, since it may be booked: here that would take the prices off every row.
 */
export async function productMrps(
  server: ApiClient,
  shopId: string,
  isWanted: () => boolean,
): Promise<ProductMrps | undefined> {
  const products: unknown[] = []
  for (let page = 0; page < MOST_PAGES && isWanted(); page++) {
    const { data, success } = await server.get('/api/inventory/products', {
      query: {
        shop_id: shopId,
        include_zero_stock: 'true',
        include_inactive: 'true',
        limit: String(PAGE),
        offset: String(products.length),
      },
    })
    if (!success || !isJsonObject(data) || !Array.isArray(data.products)) return undefined
    if (!/^\d+$/.test(String(data.total))) return undefined
    products.push(...data.products)
    if (products.length >= Number(data.total)) return mrpsOf(products)
    if (data.products.length === 0) return undefined
  }
  return undefined
}

/** A product with two prices has none: either may be the wrong one. */
export function mrpsOf(products: readonly unknown[]): ProductMrps {
  const mrps = new Map<string, number>()
  const unsure = new Set<string>()
  for (const product of products.filter(isJsonObject)) {
    const [id, mrp] = [String(product.id ?? '').trim(), priceOf(product)]
    if (!id || !mrp) continue
    if ((mrps.get(id) ?? mrp) !== mrp) unsure.add(id)
    mrps.set(id, mrp)
  }
  for (const id of unsure) mrps.delete(id)
  return mrps
}

function priceOf({ mrp }: JsonObject): number | undefined {
  const price = typeof mrp === 'string' && /^\s*\d+(\.\d+)?\s*$/.test(mrp) ? Number(mrp) : mrp
  return typeof price === 'number' && Number.isFinite(price) && price > 0 ? price : undefined
}
