import { priceOf, type StockById, worthOfShelf } from '#data/stock/products/prices.ts'
import { sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { sizeInName, sizeLabel, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

/** Beer is sold and counted apart; all else goes by this name. */
export type SaleKind = 'Beer' | 'English'

export const kindOf = (category: string): SaleKind => (isBeer(category) ? 'Beer' : 'English')

export interface SizedProduct {
  readonly id: string
  readonly name: string
  readonly size: string
  readonly sellingPrice: number
  readonly mrp: number
  readonly category?: { readonly name: string } | undefined
  readonly brand?: { readonly name: string } | undefined
}

/** "750 ML", however it was typed. Where it says "N/A" or "Pint", the name may tell it. '' when nothing does. */
export const sizeOfProduct = ({ size, name, brand }: Pick<SizedProduct, 'size' | 'name' | 'brand'>): string =>
  sizeLabel([size, sizeInName(name), sizeInName(brand?.name ?? '')].find(sizeMl) ?? '')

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
