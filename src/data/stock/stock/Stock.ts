import type { JsonFields } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { readInPieces } from '#core/server/readInPieces.ts'
import { shortSize } from './bottleSize.ts'
import { isBeerOrWine } from './isBeer.ts'

/** One product's bottles on one shop's shelf, as every screen knows them. Amounts in rupees. */
export type Stock = Readonly<ReturnType<typeof readStock>>

export function readStock(json: JsonFields) {
  const text = (key: string) => (json.anyText(key) ?? '').trim()
  const whole = (key: string) => json.anyWhole(key) ?? 0
  const size = text('size')
  return {
    shopId: text('shop_id'),
    productId: text('product_id'),
    /** "" when nobody has named it. */
    name: json.nonEmptyText('display_name', 'product_name') ?? '',
    brand: text('brand_name'),
    size,
    /** The same for "750 ML" and "750ml"; "" for none. */
    measure: size && shortSize(size),
    isBeerOrWine: isBeerOrWine(text('category_name')),
    imageUrl: json.anyText('image_url') ?? json.object('product', (of) => of.anyText('image_url'), 'skip'),
    /** Below zero when more was sold than anybody knew of. */
    quantity: whole('quantity'),
    reservedQuantity: whole('reserved_quantity'),
    /** 0 when nobody has set one. */
    minimumLevel: whole('minimum_level'),
    maximumLevel: whole('maximum_level'),
    averageCost: json.anyNumber('average_cost') ?? 0,
    lastPurchasePrice: json.anyNumber('last_purchase_price') ?? 0,
    lastPurchaseDate: json.anyDateTime('last_purchase_date'),
    /** When it last moved, where the server tells. */
    updatedAt: json.anyDateTime('updated_at'),
  }
}

export const isLow = ({ quantity, minimumLevel }: Pick<Stock, 'quantity' | 'minimumLevel'>): boolean =>
  quantity <= 0 || (minimumLevel >= 1 && quantity <= minimumLevel)

/** All that stands on a shop's shelves; of every shop unless one is given. */
export const getStock = (server: ApiClient, shopId?: string) =>
  readInPieces(
    server.get('/api/inventory/stock', { query: shopId ? { shop_id: shopId } : {} }),
    'stocks',
    readStock,
    (stocks) => stocks,
    'skip',
  )
