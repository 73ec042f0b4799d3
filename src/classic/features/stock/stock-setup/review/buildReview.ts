import type { Product } from '#data/stock/products/Product.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeInName } from '#data/stock/stock/bottleSize.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import type { SmartStockItem, SmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { ReviewProduct } from './ReviewProduct.ts'

export interface KnownGoods {
  /** Of the shop, by their ids. */
  readonly products: ReadonlyMap<string, Product>
  /** undefined when it could not be had. */
  readonly stock: ReadonlyMap<string, Stock> | undefined
  /** The size that was chosen; '' for all. */
  readonly size: string
  /** The register's column that counts. */
  readonly column: string
}

/** The rows to check, each product once, and those of which nothing could be made. */
export function buildReview(result: SmartStockResult, known: KnownGoods) {
  const lines = new Map<string, ReviewProduct[]>()
  const keys = new Set<string>()
  const unmatched: SmartStockItem[] = []
  const missing: [string, SmartStockItem][] = []
  const infos = new Map(result.allProducts.map((info) => [info.productId, info]))
  const build = (key: string, item: SmartStockItem) => {
    const info = infos.get(key)
    const product = known.products.get(key)
    const isMissing = item.status === 'missing'
    const { matchedDisplayName, officialBrandName, brandName, rate } = item
    const names = [matchedDisplayName, officialBrandName, info?.name, product && productDisplayName(product), brandName]
    const name = names.find((one) => one?.trim()) ?? ''
    // Under another name nobody could tell it from other bottles.
    const ownSize = item.size || info?.size || product?.size || sizeInName(name) || sizeInName(brandName)
    const stock = known.stock && (known.stock.get(key)?.quantity ?? 0)
    const mrp = info?.mrp || product?.mrp
    const row = new ReviewProduct({
      key,
      item,
      name,
      isServersName: Boolean(matchedDisplayName?.trim()),
      size: ownSize || (isMissing ? '' : known.size),
      mrp: mrp || (isMissing ? 0 : rate),
      isPriced: Boolean(mrp),
      currentStock: info?.currentStock ?? stock,
      sessionId: result.sessionId,
      column: known.column,
    })
    lines.set(key, [...(lines.get(key) ?? []), row])
  }
  for (const item of result.items) {
    const key = item.status === 'not_found' && !item.autoCreated ? undefined : keyOf(item)
    if (!key) {
      unmatched.push(item)
      continue
    }
    keys.add(key)
    if (item.status !== 'missing') build(key, item)
    else if (item.productId) missing.push([key, item])
  }
  for (const [key, item] of missing) if (!lines.has(key)) build(key, item)
  return { rows: [...lines.values()].map(oneOf), unmatched, matched: keys.size }
}

/** The register may go on with a product on another line: name and quantity both come from the first that has bottles. */
function oneOf(lines: readonly ReviewProduct[]): ReviewProduct {
  const row = lines.find(({ quantity }) => quantity) ?? lines.find(({ quantity }) => quantity === 0) ?? lines[0]!
  row.goesOnIn(lines.filter((line) => line !== row))
  return row
}

/** Drafts know a row by it, so it is the same at each start. Printed registers begin each page with the same names. */
function keyOf({ productId, brandName, autoCreated, rowNumber, pageNumber }: SmartStockItem): string | undefined {
  if (productId) return productId
  return brandName.trim()
    ? `${autoCreated ? 'auto' : 'pending'}_${rowNumber}_${hashOf(`${pageNumber} ${brandName}`)}`
    : undefined
}

function hashOf(text: string): string {
  let hash = 0
  for (const letter of text) hash = (Math.imul(hash, 31) + letter.codePointAt(0)!) | 0
  return (hash >>> 0).toString(36)
}
