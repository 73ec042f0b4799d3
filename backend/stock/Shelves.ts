import { refuse } from '../answers.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { beerGoods, mainGoods, manyGoods, type Product, type Stocked, usualGoods } from './demoGoods.ts'
import { StockSetups } from './StockSetups.ts'

export interface ShelfLine extends Stocked {
  readonly changedAt: string
}

interface Correction {
  readonly shopId: string
  readonly productId: string
  readonly bottles: number
  readonly at: Date
}

/** How many bottles of what stand in each shop. Whatever brings or takes some says so here. */
export class Shelves {
  /** Without them an earlier day, which is counted back from now, would change with each. */
  readonly corrections: Correction[] = []
  private readonly shops = new Map<string, Map<string, ShelfLine>>()
  /** What stood there at the start, of shops at which nobody has looked yet: one of them has thousands of goods. */
  private readonly unseen = new Map<string, () => void>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const setups = world.get(StockSetups)
    const ready = world.get(Shops).all.filter(({ id }) => setups.of(id) === 'applied')
    const goods = [mainGoods, usualGoods, manyGoods, usualGoods, beerGoods]
    const changedAt = world.clock.now().toISOString()
    for (const [at, { id }] of ready.entries()) {
      this.shops.set(id, new Map())
      this.unseen.set(id, () => this.fill(id, (goods[at] ?? usualGoods)(id), changedAt))
    }
    world.shows('shelves', () =>
      Object.fromEntries([...this.shops.keys()].map((id) => [id, bottlesOf(this.shelf(id))])),
    )
  }

  of = (shopId: string): readonly ShelfLine[] => [...this.shelf(shopId).values()]

  /** A shop's first stock, or a new count of all of it. */
  fill(shopId: string, goods: readonly Stocked[], changedAt = this.world.clock.now().toISOString()): void {
    this.unseen.delete(shopId)
    this.shops.set(shopId, new Map(goods.map((one) => [one.product.id, { ...one, changedAt }])))
  }

  /** The shop sells it from now on, and has no bottle of it yet. */
  stand(shopId: string, product: Product): void {
    const shelf = this.shelf(shopId)
    const changedAt = this.world.clock.now().toISOString()
    this.shops.set(shopId, shelf.set(product.id, { product, bottles: 0, least: 0, changedAt }))
  }

  /** So many more bottles; fewer with a minus. */
  move(shopId: string, productId: string, bottles: number): void {
    const shelf = this.shops.get(shopId) ?? new Map<string, ShelfLine>()
    const before = shelf.get(productId) ?? { product: this.product(productId), bottles: 0, least: 0 }
    const changedAt = this.world.clock.now().toISOString()
    this.shops.set(shopId, shelf.set(productId, { ...before, bottles: before.bottles + bottles, changedAt }))
  }

  /** So many more than the books said, though none were bought, sold or sent. */
  correct(shopId: string, productId: string, bottles: number): void {
    this.corrections.push({ shopId, productId, bottles, at: this.world.clock.now() })
    this.move(shopId, productId, bottles)
  }

  /** What is known of a product has changed; without one it leaves these shops. */
  replace(shopIds: readonly string[], productId: string, product: Product | undefined): void {
    for (const shelf of shopIds.map((id) => this.shelf(id))) {
      const line = shelf.get(productId)
      if (line && product) shelf.set(productId, { ...line, product })
      else if (line) shelf.delete(productId)
    }
  }

  private shelf(shopId: string): Map<string, ShelfLine> {
    this.unseen.get(shopId)?.()
    return this.shops.get(shopId) ?? new Map()
  }

  private product(id: string): Product {
    for (const shopId of this.shops.keys()) {
      const found = this.shelf(shopId).get(id)
      if (found) return found.product
    }
    return refuse(404, 'No such product')
  }
}

const bottlesOf = (shelf: ReadonlyMap<string, ShelfLine>) =>
  Object.fromEntries([...shelf].map(([id, { bottles }]) => [id, bottles]))
