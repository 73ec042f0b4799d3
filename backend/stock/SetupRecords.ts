/*
 * Keeps a list of opening stocks as sums, which come ready from the caller and aren't worked out
 * or checked here. The constructor files two for the first shop through add, the same way as later
 * ones. A record stays pending, as its type allows no other status.
 */
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

interface SetupRecord {
  readonly id: string
  readonly shop_id: string
  /** Its id. */
  readonly category: string
  readonly category_name: string
  readonly size: string
  readonly total_items: number
  readonly total_quantity: number
  readonly total_value: number
  readonly created_by_name: string
  readonly created_at: string
  readonly status: 'pending'
}

/**
 * What the caller brings; add fills in the rest.
 */
type Sum = Pick<SetupRecord, 'category' | 'category_name' | 'size' | 'total_items' | 'total_quantity' | 'total_value'>

/** Opening stocks that wait for a manager. */
export class SetupRecords {
  readonly all: SetupRecord[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const shopId = world.get(Shops).all[0]!.id
    const salesman = world.get(People).known('9000000006')
    const now = world.clock.now().getTime()
    const demo = [
      { category_name: 'Whisky', size: '180ml (Quarter)', total_items: 9, total_quantity: 214, total_value: 38_420 },
      { category_name: 'Beer', size: '', total_items: 1, total_quantity: 48, total_value: 0 },
    ]
    for (const [at, sum] of demo.entries()) {
      // The first is 3 hours old, the second 1 * 30 + 3 = 33.
      const createdAt = new Date(now - (at * 30 + 3) * 3_600_000)
      this.add(salesman, shopId, { category: '', ...sum }, demoId(`stock setup ${at}`), createdAt)
    }
    world.shows('stock_setup_records', () => this.all)
  }

  /**
   * Without id and at, each call gets a new random id and the present time of the world's clock;
   * the demo records bring their own.
   */
  add(me: Person, shopId: string, sum: Sum, id: string = crypto.randomUUID(), at = this.world.clock.now()): void {
    const about = { created_by_name: fullName(me), created_at: at.toISOString(), status: 'pending' } as const
    this.all.push({ id, shop_id: shopId, ...sum, ...about })
  }
}
