import { Shelves } from '#backend/stock/Shelves.ts'
import type { World } from '#backend/World.ts'

interface Booked {
  readonly shopId: string
  readonly productId: string
  /** So many more than before; 0 when it was set to what stood there. */
  readonly change: number
  /** What stood there then. */
  readonly bottles: number
}

/** What the phone has done to the shelves, told apart from what others do there meanwhile. */
export class ShelfWatch {
  readonly booked: Booked[] = []
  readonly #shelves: Shelves
  #isOthers = false

  constructor(world: World) {
    const shelves = world.get(Shelves)
    this.#shelves = shelves
    const move = shelves.move.bind(shelves)
    shelves.move = (shopId, productId, change) => {
      move(shopId, productId, change)
      if (!this.#isOthers)
        this.booked.push({ shopId, productId, change, bottles: this.bottles(shopId, productId) ?? 0 })
    }
  }

  bottles = (shopId: string, productId: string): number | undefined =>
    this.#shelves.of(shopId).find(({ product }) => product.id === productId)?.bottles

  product = (shopId: string, productId: string) =>
    this.#shelves.of(shopId).find(({ product }) => product.id === productId)?.product

  /** Somebody else sells, brings or counts. */
  others<T>(work: (shelves: Shelves) => T): T {
    this.#isOthers = true
    try {
      return work(this.#shelves)
    } finally {
      this.#isOthers = false
    }
  }
}
