import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface SaleLine {
  readonly category: string
  readonly name: string
  readonly qty: number
  /** In rupees. */
  readonly amount: number
}

export interface DailySale {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly day: IsoDay
  readonly createdAt: string
  readonly createdById: string
  /** In rupees. */
  readonly amount: number
  /** Old sheets don't tell how many bottles they hold. */
  readonly isCounted: boolean
  readonly lines: readonly SaleLine[]
  status: 'pending' | 'approved' | 'rejected' | 'draft'
}

type NewSale = Pick<DailySale, 'shopId' | 'day' | 'amount'> & Partial<DailySale>

const GOODS: readonly [category: string, name: string, share: number, price: number][] = [
  ['Beer', 'Bluekite 650', 0.3, 180],
  ['Strong Beer', 'Thunderkite Strong 650', 0.15, 190],
  ['IMFL', 'Mayurgarh 750', 0.4, 820],
  ['Country Liquor', 'Desi 180', 0.1, 70],
  ['Wine', 'Red Grape 750', 0.05, 950],
]

/** The goods that make up a sheet of this amount. */
export const linesFor = (total: number): readonly SaleLine[] =>
  GOODS.map(([category, name, share, price]) => {
    const amount = Math.round(total * share)
    return { category, name, amount, qty: Math.max(1, Math.round(amount / price)) }
  })

/** So many sheets of the first shop wait for approval. */
export const WAITING = 2

/** The sale sheets of every shop. The newest of two shops wait for approval. */
export class DailySales {
  readonly all: DailySale[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const today = businessToday(world.clock.now())
    const [main, station] = world.get(Shops).all
    for (const [shop, waiting, days] of [
      [main!, WAITING, 30],
      [station!, 1, 7],
    ] as const) {
      for (let back = 1; back <= days; back++) {
        const status = back <= waiting ? 'pending' : back === 5 ? 'rejected' : 'approved'
        const id = demoId(`sale of ${shop.id} ${back} days ago`)
        const day = addDays(today, -back)
        this.add({ id, shopId: shop.id, day, amount: 38_000 + back * 1370, status, isCounted: back !== 4 })
      }
    }
    const id = demoId(`second sale of ${main!.id}`)
    this.add({ id, shopId: main!.id, day: addDays(today, -3), amount: 6240, status: 'approved' })
    world.shows('daily_sales', () => this.all)
  }

  add(sale: NewSale): DailySale {
    const whole: DailySale = {
      id: crypto.randomUUID(),
      tenantId: this.world.get(Shops).all.find(({ id }) => id === sale.shopId)?.tenantId ?? '',
      createdAt: `${sale.day}T17:20:00.000Z`,
      createdById: this.world.get(People).known('9000000006').id,
      isCounted: true,
      status: 'pending',
      lines: linesFor(sale.amount),
      ...sale,
    }
    this.all.push(whole)
    return whole
  }
}
