/*
 * Presents the products of a `ProductProvider` as rows to pick from, less the ids in `without` and
 * narrowed by `query`. Loading, failure and data are all derived from the provider, so nothing is
 * copied here and only `query` is state of its own. `start` loads if needed, `type` narrows what
 * is held without a request, and `load` refreshes the provider itself, for whoever else reads it
 * too.
 */
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Product } from '#data/stock/products/Product.ts'
import type { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'

/** The products that a list holds already, narrowed by a search. They may still be on their way. */
export class HeldProducts {
  query = ''
  readonly #products: ProductProvider
  readonly #without: ReadonlySet<string>

  constructor(products: ProductProvider, without: ReadonlySet<string>) {
    this.#products = products
    this.#without = without
    makeState(this)
  }

  /**
   * Stock that is loaded anew while an older one is there doesn't count, so the rows stay visible
   * meanwhile.
   */
  get isLoading(): boolean {
    const { isLoading, isStockLoading, stock } = this.#products
    return isLoading || (isStockLoading && !stock)
  }

  /** Without the stock each product would seem to be sold out. */
  get hasFailed(): boolean {
    // `isLoading` rules this out, so a retry shows as loading and not as the old failure. Before
    // the first load has ended nothing has failed yet, even though `stock` is missing.
    const { hasFailed, stock, hasLoaded } = this.#products
    return !this.isLoading && hasLoaded && (hasFailed || !stock)
  }

  get failure(): ApiResponse | undefined {
    return this.#products.failure
  }

  /**
   * `undefined` means there is no list to show; an empty array means that nothing matches.
   */
  get value(): readonly Product[] | undefined {
    if (this.isLoading || this.hasFailed) return undefined
    const isMeant = searchGoods(this.query)
    return this.#products.products.filter(
      ({ id, name, displayName, size }) => !this.#without.has(id) && isMeant(goodsText(size, name, displayName)),
    )
  }

  start() {
    if (!this.#products.hasLoaded && !this.isLoading) void this.load()
  }

  stop() {}

  type(query: string) {
    this.query = query
  }

  load(): Promise<void> {
    return this.#products.refreshProducts()
  }
}
