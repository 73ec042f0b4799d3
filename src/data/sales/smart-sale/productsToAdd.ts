import { sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { isOfSize } from '#data/stock/products/sizeRanges.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

interface Sale {
  /** '' for all. */
  readonly size: string
  /** "beer" or "non_beer"; anything else for all. */
  readonly category: string
  readonly idsInSale: ReadonlySet<string>
}

/** Goods of the sale's size and kind that aren't in it yet. */
export const productsToAdd = (products: readonly Product[], { size, category, idsInSale }: Sale): readonly Product[] =>
  products.filter((product) => {
    const kind = isBeer(product.category?.name) ? 'beer' : 'non_beer'
    const isOfKind = kind === category || !['beer', 'non_beer'].includes(category)
    const own = sizeOfProduct(product)
    return isOfKind && !idsInSale.has(product.id) && (!size || (own !== '' && isOfSize(own, size)))
  })
