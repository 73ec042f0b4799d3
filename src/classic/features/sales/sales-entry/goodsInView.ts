import { compareText } from '#core/text/compareText.ts'
import { kindOf, sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'

type StockOf = (productId: string) => number

const byName = (a: Product, b: Product) => compareText(a.name, b.name)
const SORTS = {
  price: (a: Product, b: Product) => priceOf(a) - priceOf(b) || byName(a, b) || sizeMl(b.size) - sizeMl(a.size),
  size: (a: Product, b: Product) => sizeMl(a.size) - sizeMl(b.size) || byName(a, b),
  brand: byName,
  stock: (a: Product, b: Product, stockOf: StockOf) => stockOf(a.id) - stockOf(b.id) || byName(a, b),
}
export type SaleSort = keyof typeof SORTS

export const sortGoods = (products: readonly Product[], by: SaleSort, stockOf: StockOf): readonly Product[] =>
  products.toSorted((a, b) => SORTS[by](a, b, stockOf))

const OFTEN = ['whisky', 'beer', 'rum', 'vodka', 'wine', 'gin', 'brandy']

/** "English" stands for all but beer; then come the shop's own, the most usual first. */
export function categoriesOf(products: readonly Product[]): readonly string[] {
  const place = (name: string) => {
    const at = OFTEN.findIndex((word) => name.toLowerCase().includes(word))
    return at < 0 ? OFTEN.length : at
  }
  const names = new Set(products.flatMap(({ category }) => category?.name || []))
  return ['English', ...[...names].sort((a, b) => place(a) - place(b) || compareText(a, b))]
}

/** Without a category or a range, everything is. */
export function isIn(product: Product, category: string | undefined, range: string | undefined): boolean {
  const name = product.category?.name ?? ''
  const isKind = category === 'English' || category === 'Beer'
  if (category && (isKind ? kindOf(name) : name) !== category) return false
  const size = sizeOfProduct(product)
  // One without a size belongs to every size: nobody would look for it among the smallest.
  return !range || !size || sizeRangeOf(category ?? '', size)?.label === range
}

/** The range of sizes of which the shop has the most goods. */
export function usualRange(category: string, products: readonly Product[]): string {
  const counts = new Map(
    sizeRangesFor(category).map(({ label }) => [label, products.filter((one) => isIn(one, category, label)).length]),
  )
  return [...counts].reduce((most, one) => (one[1] > most[1] ? one : most))[0]
}
