/*
 * Works out how many bottles the shop has and what they are worth, for a whole kind or for each of
 * its size ranges. Both functions start from the same list of products joined with their stock,
 * where a product without a stock entry counts as 0 bottles.
 */
import { kindOf, type SaleKind, sizeOfProduct } from '#data/sales/sale-entry/saleSizes.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'

interface Goods {
  readonly products: readonly Product[]
  readonly stock: ReadonlyMap<string, Stock> | undefined
}

/** Those without a category belong to neither kind. */
function stockedOf(kind: SaleKind, { products, stock }: Goods) {
  const own = products.filter(({ category }) => category?.name && kindOf(category.name) === kind)
  return own.map((product) => ({ product, bottles: stock?.get(product.id)?.quantity ?? 0 }))
}

const sumOf = <T>(all: readonly T[], value: (one: T) => number) => all.reduce((sum, one) => sum + value(one), 0)

/** What the shop has of one kind by now. In rupees. */
export function kindFigures(kind: SaleKind, goods: Goods) {
  // A negative quantity lowers the bottle count but not the value: -2 bottles at 100 rupees give
  // -2 and 0.
  const all = stockedOf(kind, goods)
  return {
    products: all.length,
    bottles: sumOf(all, ({ bottles }) => bottles),
    value: sumOf(all, ({ product, bottles }) => product.sellingPrice * Math.max(0, bottles)),
  }
}

/** The same for each range of sizes, also where there is nothing. */
export function sizeFigures(kind: SaleKind, goods: Goods) {
  const sized = Map.groupBy(stockedOf(kind, goods), ({ product }) => {
    const size = sizeOfProduct(product)
    return size ? sizeRangeOf(kind, size) : undefined
  })
  // Map finds keys by identity, so this needs sizeRangeOf to return the very objects listed by
  // sizeRangesFor. Products without a size are grouped under undefined and left out.
  return sizeRangesFor(kind).map((range) => {
    const all = sized.get(range) ?? []
    return {
      range,
      bottles: sumOf(all, ({ bottles }) => bottles),
      value: sumOf(all, ({ product, bottles }) => bottles * (product.mrp || product.sellingPrice)),
    }
  })
}
