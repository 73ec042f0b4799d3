import { BALAJI } from '../people/tenants.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

type SetupStatus = 'none' | 'submitted' | 'applied'

/** How far each shop is with its opening stock. */
export class StockSetups {
  private readonly states = new Map<string, SetupStatus>()

  constructor(world: World) {
    const balaji = world.get(Shops).all.filter(({ tenantId }) => tenantId === BALAJI.id)
    for (const { id } of balaji.slice(0, 5)) this.states.set(id, 'applied')
    this.states.set(balaji[5]!.id, 'submitted')
    world.shows('stock_setups', () => Object.fromEntries(this.states))
  }

  of = (shopId: string): SetupStatus => this.states.get(shopId) ?? 'none'

  /** A shop that begins without a register has its first stock with its first delivery. */
  begin(shopId: string): void {
    if (this.of(shopId) === 'none') this.set(shopId, 'applied')
  }

  set(shopId: string, status: SetupStatus): void {
    this.states.set(shopId, status)
  }
}
