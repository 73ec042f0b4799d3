import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { goodsOf, kindOf, type SaleKind, type SizedProduct, sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import { type SizeRange, sizeRangeOf } from '#data/stock/products/sizeRanges.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'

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
    .filter((line) => kindOf(line.categoryName) === kind && (line.categoryName || sizeOfSold(line)))

/** In which range a sheet's line was sold. undefined: it is of the other kind, or nothing tells its size. */
export function soldRange(kind: SaleKind, line: DailySalesItem): SizeRange | undefined {
  const size = sizeOfSold(line)
  // Without a size it would pass for the smallest one.
  return size && kindOf(line.categoryName) === kind ? sizeRangeOf(kind, size) : undefined
}

/** Read as that of a product, or what is sold would show as still to be entered. */
const sizeOfSold = ({ size, productName: name, brandName }: DailySalesItem): string =>
  sizeOfProduct({ size, name, brand: { name: brandName } })
