import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface DailySale {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly day: IsoDay
  readonly createdById: string
  /** In rupees. */
  readonly amount: number
  status: 'pending' | 'approved' | 'rejected'
}

/** One sale for each shop and day; the newest of two shops wait for approval. */
export class DailySales {
  readonly all: DailySale[] = []

  constructor(world: World) {
    const salesman = world.get(People).known('9000000006')
    const today = businessToday(world.clock.now())
    const [main, station] = world.get(Shops).all
    for (const [shop, waiting] of [
      [main!, 2],
      [station!, 1],
    ] as const) {
      for (let back = 1; back <= 7; back++) {
        this.all.push({
          id: demoId(`sale of ${shop.id} ${back} days ago`),
          tenantId: shop.tenantId,
          shopId: shop.id,
          day: addDays(today, -back),
          createdById: salesman.id,
          amount: 38_000 + back * 1370,
          status: back <= waiting ? 'pending' : 'approved',
        })
      }
    }
    world.shows('daily_sales', () => this.all)
  }
}
