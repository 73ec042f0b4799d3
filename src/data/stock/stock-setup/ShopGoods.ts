import { GoodsByBottle } from '#data/stock/stock/bottleKey.ts'

/** A product of the shop, by its list of goods and by what came with the reading of its register. */
export interface ShopProduct {
  readonly id: string
  readonly name: string
  readonly displayName: string
  readonly size: string
  /** In rupees; 0 when it has none, undefined when nobody can say. */
  readonly mrp: number | undefined
  /** undefined when the shop's stock could not be had. */
  readonly currentStock: number | undefined
  /** Which bottle of the catalogue it is, where the reading says so. */
  readonly variantId: string | undefined
}

/** What the shop has: a row of its register may mean any of it, under whatever name. */
export class ShopGoods {
  /** Deleted since. */
  readonly gone: ReadonlySet<string>
  readonly #all: ReadonlyMap<string, ShopProduct>
  #byBottle: GoodsByBottle<ShopProduct> | undefined

  constructor(all: ReadonlyMap<string, ShopProduct>, gone: ReadonlySet<string> = new Set()) {
    this.#all = all
    this.gone = gone
  }

  /** Also a deleted one: its row still shows what it was. */
  get = (id: string): ShopProduct | undefined => this.#all.get(id)

  /** `own`: as which the row was read. Of two products that are one bottle it stays that one. */
  find(bottle: Pick<ShopProduct, 'name' | 'size'>, own?: ShopProduct): ShopProduct | undefined {
    this.#byBottle ??= new GoodsByBottle(this.#left)
    return this.#byBottle.find(bottle, own)
  }

  ofVariant = (id: string): ShopProduct | undefined =>
    id ? this.#left.find(({ variantId }) => variantId === id) : undefined

  without = (ids: Iterable<string>): ShopGoods => new ShopGoods(this.#all, new Set([...this.gone, ...ids]))

  get #left(): readonly ShopProduct[] {
    return [...this.#all.values()].filter(({ id }) => !this.gone.has(id))
  }
}
