/*
 * Keeps requests to set the bottle count of a product in one shop to a new figure, in memory. The
 * constructor's demo requests and those from ask both go through add, which notes the count of
 * that moment. decide settles a pending request once and, on approval, brings the shelf to the
 * requested figure through Shelves. The list is replaced, not changed in place, so an array that
 * was handed out earlier stays as it was.
 */
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { runsTheShop } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type Product, productIdOf } from './demoGoods.ts'
import { Shelves } from './Shelves.ts'

interface StockUpdate {
  readonly id: string
  readonly shopId: string
  readonly productId: string
  /**
   * The count when the request was made. It isn't refreshed, so the shelf may differ by the time
   * somebody decides.
   */
  readonly current: number
  /**
   * The count the shelf should end with, not a difference.
   */
  readonly requested: number
  readonly reason: string
  readonly notes: string
  readonly createdAt: string
  readonly status: 'pending' | 'approved' | 'rejected'
}

/** New stock figures that somebody has asked for, and whoever runs the shop decides. */
export class StockUpdates {
  /** The newest first. */
  private all: readonly StockUpdate[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const shopId = world.get(Shops).all[0]!.id
    const story: [name: string, change: number, reason: string, status?: StockUpdate['status']][] = [
      ['River Gold 330 ML', -4, 'Counted again', 'rejected'],
      ['Silver Peacock 375ml', 6, 'Found in the store room', 'approved'],
      ['Mayurgarh 90', 0, 'Counted again'],
      ['Temple Bell 750 ML', -7, 'Bottles broke'],
      ['Old Fort 750 ML', 12, 'Opening stock'],
    ]
    // A story without a status is pending. As add puts each one in front, the last story ends up
    // first in the list.
    for (const [name, change, reason, status = 'pending'] of story) {
      const id = demoId(`stock update ${name}`)
      const current = this.bottles(shopId, productIdOf(name))
      this.add({ id, shopId, productId: productIdOf(name), requested: current + change, reason, notes: '', status })
    }
    world.shows('stock_update_requests', () => this.all.map(this.toJson))
  }

  /**
   * A missing or empty shop or status doesn't narrow the list. A shop outside the person's own
   * gives an empty list, not a refusal.
   */
  of = ({ shopIds }: Person, shopId: string | undefined, status: string | undefined): readonly StockUpdate[] =>
    this.all.filter(
      (one) => shopIds.includes(one.shopId) && (!shopId || one.shopId === shopId) && (!status || one.status === status),
    )

  /** `productId` is the shop's own product. */
  ask = (asked: Pick<StockUpdate, 'shopId' | 'productId' | 'requested' | 'reason' | 'notes'>): StockUpdate =>
    this.add({ ...asked, id: crypto.randomUUID(), status: 'pending' })

  /**
   * The role is checked first, then whether the person sees the request, then whether it is still
   * open. All of this comes before the shelf is touched, so a refused call changes nothing and no
   * request is applied twice.
   */
  decide(id: string, by: Person, status: 'approved' | 'rejected'): StockUpdate {
    if (!runsTheShop(by)) refuse(403, { code: 'not_allowed', error: 'Not for this role' })
    const before = this.of(by, undefined, undefined).find((one) => one.id === id) ?? refuse(404, 'No such request')
    if (before.status !== 'pending') refuse(409, { message: `This request is already ${before.status}` })
    const { shopId, productId, requested } = before
    if (status === 'approved') {
      // Measured against the shelf of now, not against `current`. Asked for 26 when 20 were there,
      // with 17 left today, the correction is 9 and the shelf ends at 26.
      this.world.get(Shelves).correct(shopId, productId, requested - this.bottles(shopId, productId))
    }
    const decided = { ...before, status }
    this.all = this.all.map((one) => (one.id === id ? decided : one))
    return decided
  }

  toJson = ({ id, shopId, productId, current, requested, reason, notes, status, createdAt }: StockUpdate) => {
    const product = this.line(shopId, productId)?.product
    return {
      id,
      shop_id: shopId,
      product_id: productId,
      product: product && { id: productId, name: nameOf(product) },
      current_qty: current,
      requested_qty: requested,
      reason,
      notes,
      status,
      created_at: createdAt,
    }
  }

  /**
   * The count is read here, so that no caller can supply its own.
   */
  private add(asked: Omit<StockUpdate, 'current' | 'createdAt'>): StockUpdate {
    const current = this.bottles(asked.shopId, asked.productId)
    const update = { ...asked, current, createdAt: this.world.clock.now().toISOString() }
    this.all = [update, ...this.all]
    return update
  }

  private line = (shopId: string, productId: string) =>
    this.world
      .get(Shelves)
      .of(shopId)
      .find(({ product }) => product.id === productId)
  /**
   * A product that isn't on the shelf counts as 0 bottles.
   */
  private bottles = (shopId: string, productId: string): number => this.line(shopId, productId)?.bottles ?? 0
}

/** Some names end with their size already. */
const nameOf = ({ name, size }: Product): string => (/\d$/.test(name) ? name : `${name} ${size}`)
