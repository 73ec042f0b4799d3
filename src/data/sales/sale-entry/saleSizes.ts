import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { priceOf, type StockById, worthOfShelf } from '#data/stock/products/prices.ts'
import { type SizeRange, sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { sizeInName, sizeLabel, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

/** Beer is sold and counted apart; all else goes by this name. */
export type SaleKind = 'Beer' | 'English'

export const kindOf = (category: string): SaleKind => (isBeer(category) ? 'Beer' : 'English')

interface SizedProduct {
  readonly id: string
  readonly name: string
  readonly size: string
  readonly sellingPrice: number
  readonly mrp: number
  readonly category?: { readonly name: string } | undefined
  readonly brand?: { readonly name: string } | undefined
}

/** "750 ML", however it was typed. Some products tell their size only in their name. '' when nothing does. */
export const sizeOfProduct = ({ size, name, brand }: Pick<SizedProduct, 'size' | 'name' | 'brand'>): string =>
  sizeLabel(size.trim() || sizeInName(name) || sizeInName(brand?.name ?? ''))

export const goodsOf = <One extends Pick<SizedProduct, 'category'>>(kind: SaleKind, products: readonly One[]): One[] =>
  products.filter(({ category }) => kindOf(category?.name ?? '') === kind)

export type SizeStats = ReturnType<typeof sizeStats>[number]

/** What the shop has of one kind, range after range, also where it has nothing. */
export function sizeStats(
  kind: SaleKind,
  products: readonly SizedProduct[],
  stock: StockById | undefined,
  price = priceOf,
) {
  const sized = goodsOf(kind, products).map((product) => ({ ...product, size: sizeOfProduct(product) }))
  return sizeRangesFor(kind).map((range) => {
    const inRange = sized.filter(({ size }) => size && sizeRangeOf(kind, size) === range)
    /** Each once, the smallest first. */
    const sizes = [...new Set(inRange.map(({ size }) => size))].sort((a, b) => sizeMl(a) - sizeMl(b))
    return { range, sizes, ...worthOfShelf(inRange, stock, price) }
  })
}

/** Ranges in which something of this kind was sold already. One size marks its whole range. */
export function submittedRanges(kind: SaleKind, records: readonly DailySalesRecord[]): ReadonlySet<SizeRange> {
  return new Set(soldLines(kind, records).flatMap((line) => soldRange(kind, line) ?? []))
}

/** full: every size that the shop has of this kind was sold on that day. undefined: none was. */
export function submittedState(
  kind: SaleKind,
  products: readonly SizedProduct[],
  records: readonly DailySalesRecord[],
): 'full' | 'partial' | undefined {
  const sold = new Set(soldLines(kind, records).map((line) => sizeMl(sizeOfSold(line))))
  if (sold.size === 0) return undefined
  const own = goodsOf(kind, products).map(sizeOfProduct)
  const sizes = own.filter(Boolean).map(sizeMl)
  return sizes.length > 0 && sizes.every((ml) => sold.has(ml)) ? 'full' : 'partial'
}

const soldLines = (kind: SaleKind, records: readonly DailySalesRecord[]) =>
  records
    .filter(isInBooks)
    .flatMap(({ items }) => items)
    .filter((line) => soldRange(kind, line))

/** In which range a sheet's line was sold. undefined: it is of the other kind, or nothing tells its size. */
export function soldRange(kind: SaleKind, line: DailySalesItem): SizeRange | undefined {
  const size = sizeOfSold(line)
  // Without a size it would pass for the smallest one.
  return size && kindOf(line.categoryName) === kind ? sizeRangeOf(kind, size) : undefined
}

/** Read as that of a product, or what is sold would show as still to be entered. */
const sizeOfSold = ({ size, productName: name, brandName }: DailySalesItem): string =>
  sizeOfProduct({ size, name, brand: { name: brandName } })
