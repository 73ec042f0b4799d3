import { sumRupees } from '#core/money/rupees.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import type { Product } from './Product.ts'

type Priced = Pick<Product, 'sellingPrice' | 'mrp'>
export type StockById = ReadonlyMap<string, Pick<Stock, 'quantity'>>

/** For what a bottle is sold. Some goods have no price of their own, only the printed one. */
export const priceOf = ({ sellingPrice, mrp }: Priced): number => (sellingPrice > 0 ? sellingPrice : mrp)

/** What is printed on a bottle. Of some goods nobody knows more than for what they are sold. */
export const shownPrice = ({ mrp, sellingPrice }: Priced): number => (mrp > 0 ? mrp : sellingPrice)

/** What a shop has of some goods, and what that is worth in rupees. What was sold too often takes no bottle from another brand. */
export function worthOfShelf<One extends Pick<Product, 'id'>>(
  products: readonly One[],
  stock: StockById | undefined,
  price: (product: One) => number,
) {
  const held = products.map((product) => ({ product, bottles: Math.max(0, stock?.get(product.id)?.quantity ?? 0) }))
  return {
    bottles: held.reduce((sum, { bottles }) => sum + bottles, 0),
    worth: sumRupees(held.map(({ product, bottles }) => bottles * price(product))),
  }
}
