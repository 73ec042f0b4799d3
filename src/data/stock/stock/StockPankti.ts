import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { shortSize } from './bottleSize.ts'

/** One kind of bottle on a shop's shelf. */
export type StockPankti = Readonly<ReturnType<typeof readStockPankti>>

const readStockPankti = (row: JsonFields) => {
  const quantity = row.anyWhole('quantity') ?? 0
  const least = row.anyWhole('minimum_level') ?? 0
  const size = trimmed(row, 'size')
  return {
    productId: trimmed(row, 'product_id'),
    /** "" when nobody has named it. */
    name: row.nonEmptyText('display_name', 'product_name') ?? '',
    brand: trimmed(row, 'brand_name'),
    size,
    /** The same for "750 ML" and "750ml"; "" for none. */
    measure: size && shortSize(size),
    /** Below zero when more was sold than anybody knew of. */
    quantity,
    isLow: quantity <= 0 || (least >= 1 && quantity <= least),
    isBeerOrWine: stockBeerWine(trimmed(row, 'category_name')),
    changedAt: row.anyDateTime('updated_at'),
  }
}

const trimmed = (row: JsonFields, key: string): string => (row.anyText(key) ?? '').trim()

export function stockBeerWine(category: string): boolean {
  const kind = category.trim().toLowerCase()
  return ['beer', 'lager', 'ale', 'rtd'].includes(kind) || kind.includes('wine')
}

/** The server has answered the list alone, too. */
export function readStock(json: unknown): StockPankti[] {
  const list = isJsonObject(json) ? json.stocks : json
  return Array.isArray(list) ? listOf(readStockPankti, 'skip')(list) : []
}

/** All that stands on a shop's shelves. */
export const shelfOf = (server: ApiClient, shopId: string) =>
  server.get('/api/inventory/stock', { query: { shop_id: shopId }, read: readStock })
