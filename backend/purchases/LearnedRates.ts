import { Shops } from '../shops/Shops.ts'
import { productIdOf } from '../stock/demoGoods.ts'
import type { World } from '../World.ts'

interface LearnedRate {
  readonly product_id: string
  /** In rupees, of one bottle. */
  readonly rate: number
  readonly corrections: number
}

/** What shops have corrected the cost of goods to that came on a bill. */
export class LearnedRates {
  private readonly all = new Map<string, LearnedRate>()

  constructor(world: World) {
    const [first] = world.get(Shops).all
    for (const [name, rate, corrections] of [
      ['Old Fort 750 ML', 512.4, 3],
      ['Coral Bay 750 ML', 447, 1],
      ['Mayurgarh 750', 702.5, 2],
    ] as const) {
      const product_id = productIdOf(name)
      this.all.set(`${first!.id} ${product_id}`, { product_id, rate, corrections })
    }
    world.shows('learned_rates', () => Object.fromEntries(this.all))
  }

  /** In rupees, of one bottle. */
  learn(shopId: string, product_id: string, rate: number): void {
    const corrections = (this.of(shopId, product_id)?.corrections ?? 0) + 1
    this.all.set(`${shopId} ${product_id}`, { product_id, rate, corrections })
  }

  of = (shopId: string, productId: string): LearnedRate | undefined => this.all.get(`${shopId} ${productId}`)
}
