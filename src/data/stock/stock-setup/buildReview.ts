import type { Product } from '#data/stock/products/Product.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeInName, sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { ReadRegister } from './ReadRegister.ts'
import { countIn, type ReadRow, ReviewProduct, type SaidOfRow } from './ReviewProduct.ts'
import { ShopGoods, type ShopProduct } from './ShopGoods.ts'
import type { SmartStockItem, SmartStockResult } from './SmartStockResult.ts'

interface ReadFor {
  /** Of the shop, by their ids. */
  readonly products: ReadonlyMap<string, Product>
  /** undefined when it could not be had. */
  readonly stock: ReadonlyMap<string, Stock> | undefined
  /** The size that was chosen; '' for all. */
  readonly size: string
  /** The register's column that counts. */
  readonly column: string
}

/** The rows to check, each product once, and those of which nothing could be made. `saidOf`: from a draft. */
export function buildReview(
  result: SmartStockResult,
  { products, stock, size, column }: ReadFor,
  saidOf?: (row: ReadRow) => SaidOfRow,
) {
  const lines = new Map<string, SmartStockItem[]>()
  const keys = new Set<string>()
  const unmatched: SmartStockItem[] = []
  const missing: [string, SmartStockItem][] = []
  for (const item of result.items) {
    const key = item.status === 'not_found' && !item.autoCreated ? undefined : keyOfRow(item)
    if (!key) {
      unmatched.push(item)
      continue
    }
    keys.add(key)
    if (item.status === 'missing') {
      if (item.productId) missing.push([key, item])
    } else lines.set(key, [...(lines.get(key) ?? []), item])
  }
  for (const [key, item] of missing) if (!lines.has(key)) lines.set(key, [item])

  const infos = new Map(result.allProducts.map((info) => [info.productId, info]))
  /** As the reading has found them in the shop: the list of its goods may not have come. */
  const found = new Map<string, ReadRow>()
  const read = [...lines].map(([key, all]) => {
    const item = firstOf(all, column)
    const [info, product] = [infos.get(key), products.get(key)]
    const { matchedDisplayName, officialBrandName, brandName, productId, status, autoCreated } = item
    const names = [matchedDisplayName, officialBrandName, info?.name, product && productDisplayName(product), brandName]
    const name = names.find((one) => one?.trim()) ?? ''
    // Under another name nobody could tell it from other bottles.
    const ownSize = item.size || info?.size || product?.size || sizeInName(name) || sizeInName(brandName)
    const row: ReadRow = {
      key,
      // What the server has made for the row itself was in no shop.
      foundId: status === 'auto_create' || autoCreated ? undefined : productId || undefined,
      item,
      lines: all.filter((line) => line !== item),
      name,
      size: withPack(ownSize, info, product) || (status === 'missing' ? '' : size),
      sessionId: result.sessionId,
    }
    if (row.foundId) found.set(row.foundId, row)
    return row
  })
  const goods = [...new Set([...infos.keys(), ...products.keys(), ...found.keys()])].map((id): ShopProduct => {
    const [info, product, read] = [infos.get(id), products.get(id), found.get(id)]
    return {
      id,
      name: product?.name || info?.name || read?.name || '',
      displayName: product?.displayName || read?.name || info?.name || '',
      size: product?.size || info?.size || read?.size || (read ? size : ''),
      mrp: info?.mrp || product?.mrp,
      currentStock: info?.currentStock ?? (stock && (stock.get(id)?.quantity ?? 0)),
      variantId: read?.item.masterVariantId,
    }
  })
  const register = new ReadRegister({
    goods: new ShopGoods(new Map(goods.map((product) => [product.id, product]))),
    size,
    column,
    newStock: stock && 0,
  })
  const rows = read.map((row) => new ReviewProduct(register, row, saidOf?.(row)))
  return { register, rows, unmatched, matched: keys.size }
}

const PACK = /(?:\b|ml)(can|pet|tetra)\b/i

/** Of a can the page seldom says so, but the shop's own goods do: under another name it would become glass. */
function withPack(size: string, ...known: readonly (Pick<Product, 'name' | 'size'> | undefined)[]): string {
  const packOf = (one: (typeof known)[number]) => one && PACK.exec(`${one.size} ${one.name}`)?.[1]
  const told = known.find((one) => packOf(one) && sizeMl(one!.size) === sizeMl(size))
  return !told || sizeMl(size) === 0 || PACK.test(size) ? size : `${size} ${packOf(told)}`
}

/** The register may go on with a product on another line: name and quantity both come from the first that has bottles. */
function firstOf(lines: readonly SmartStockItem[], column: string): SmartStockItem {
  const counts = lines.map((line) => countIn(line, { column, firstColumn: column }))
  const at = counts.findIndex(Boolean)
  return lines[at < 0 ? Math.max(0, counts.indexOf(0)) : at]!
}

/** Drafts know a row by it, so it is the same at each start. Printed registers begin each page with the same names. */
export function keyOfRow({
  productId,
  brandName,
  autoCreated,
  rowNumber,
  pageNumber,
}: SmartStockItem): string | undefined {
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
