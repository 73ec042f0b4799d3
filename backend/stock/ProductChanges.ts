/*
 * Changes the prices and names of a firm's products, at once or through a request that somebody
 * who runs the shop decides. ask files a wish, decide settles it, and put makes the change on the
 * shelves, whichever way it came. Products are looked up on the shelves of the caller's firm, and
 * a change goes to all its shops that have the product. The constructor files its demo requests
 * through ask too, so those products must already stand on the salesman's shelves.
 */
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { may, runsTheShop } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type Product, productIdOf } from './demoGoods.ts'
import { Shelves } from './Shelves.ts'

interface MrpChange {
  readonly at: string
  readonly by: string
  readonly previous: number
}

/** Of its price or its name. */
type Wish = { readonly mrp: number } | { readonly name: string }

/**
 * Either the two prices or the two names are filled, and that tells which kind it is. The current
 * one is as it stood when asked; later changes don't touch it.
 */
interface ChangeRequest {
  readonly id: string
  readonly tenantId: string
  readonly product_id: string
  readonly product_name: string
  readonly size: string
  readonly current_mrp?: number
  readonly proposed_mrp?: number
  readonly current_name?: string
  readonly proposed_name?: string
  readonly requested_by: string
  readonly requested_by_name: string
  readonly created_at: string
  status: 'pending' | 'approved' | 'rejected'
}

const DAY_MS = 86_400_000

/** New prices and names, those that wait for a manager among them, and products that are gone. */
export class ProductChanges {
  readonly requests: ChangeRequest[] = []
  /**
   * By firm and product. A new change replaces the one before, so just the last is known.
   */
  private readonly mrps = new Map<string, MrpChange>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const salesman = world.get(People).known('9000000006')
    for (const [name, more] of [
      ['Old Fort 180ml', 10],
      ['Kingbird 650 ML', 15],
    ] as const) {
      const { mrp = 0 } = this.find(salesman, productIdOf(name))
      this.ask(salesman, productIdOf(name), { mrp: mrp + more }, demoId(`price of ${name}`))
    }
    const manager = world.get(People).known('9000000003')
    const at = new Date(world.clock.now().getTime() - 3 * DAY_MS).toISOString()
    // Set directly and not through put, which would date it now and change the price on the
    // shelves.
    this.mrps.set(`${manager.tenantId} ${productIdOf('Old Fort 750 ML')}`, { at, by: fullName(manager), previous: 590 })
    world.shows('product_change_requests', () => this.requests)
  }

  lastOf = (tenantId: string, productId: string): MrpChange | undefined => this.mrps.get(`${tenantId} ${productId}`)

  /** Nothing when it has to wait for a manager. */
  price(me: Person, productId: string, mrp: number): Product | undefined {
    if (runsTheShop(me)) return this.put(me, productId, { mrp })
    this.ask(me, productId, { mrp })
    return undefined
  }

  /** Whoever wants it: a label is a proof. */
  put(me: Person, productId: string, wish: Wish): Product {
    const product = this.find(me, productId)
    // The same price again leaves the last change as it was. A product without a price counts as 0
    // before.
    if ('mrp' in wish && product.mrp !== wish.mrp) {
      const at = this.world.clock.now().toISOString()
      this.mrps.set(`${me.tenantId} ${productId}`, { at, by: fullName(me), previous: product.mrp ?? 0 })
    }
    // A new name drops the displayName that name() may have set and clears isUnchecked; a new
    // price keeps both.
    const { displayName, ...rest } = product
    const changed = 'name' in wish ? { ...rest, name: wish.name, isUnchecked: false } : { ...product, mrp: wish.mrp }
    this.world.get(Shelves).replace(this.shopsOf(me), productId, changed)
    return changed
  }

  /** What already waits isn't asked for twice. */
  ask(me: Person, productId: string, wish: Wish, id: string = crypto.randomUUID()): ChangeRequest {
    const { name, size, mrp: before = 0 } = this.find(me, productId)
    const proposed =
      'mrp' in wish ? { current_mrp: before, proposed_mrp: wish.mrp } : { current_name: name, proposed_name: wish.name }
    // A price wish has no proposed_name and a name wish no proposed_mrp, so the two kinds never
    // match each other. Wishes for 110 and 120 both wait, while a second one for 110 gets the
    // first request back, even from another person.
    const waiting = this.requests.find(
      (one) =>
        one.status === 'pending' &&
        one.tenantId === me.tenantId &&
        one.product_id === productId &&
        one.proposed_mrp === proposed.proposed_mrp &&
        one.proposed_name === proposed.proposed_name,
    )
    if (waiting) return waiting
    const request: ChangeRequest = {
      id,
      tenantId: me.tenantId,
      product_id: productId,
      product_name: name,
      size,
      ...proposed,
      requested_by: me.id,
      requested_by_name: fullName(me),
      created_at: this.world.clock.now().toISOString(),
      status: 'pending',
    }
    this.requests.push(request)
    return request
  }

  decide(me: Person, id: string, status: 'approved' | 'rejected'): ChangeRequest {
    if (!runsTheShop(me)) refuse(403, { code: 'not_allowed', error: 'Not for this role' })
    // A request of another firm gets the same 404 as one that doesn't exist.
    const request = this.requests.find((one) => one.id === id && one.tenantId === me.tenantId)
    if (!request) refuse(404, 'No such request')
    if (request.status !== 'pending') refuse(409, { message: `This request is already ${request.status}` })
    const { product_id, proposed_name: name, proposed_mrp: mrp = 0 } = request
    // put comes before the new status: if the product is gone by now, its 404 leaves the request
    // pending. The price change is noted under whoever approves, not whoever asked.
    if (status === 'approved') this.put(me, product_id, name ? { name } : { mrp })
    request.status = status
    return request
  }

  name(me: Person, productId: string, displayName: string): void {
    const shelves = this.world.get(Shelves)
    const isMine = this.shopsOf(me).some((id) => shelves.of(id).some(({ product }) => product.id === productId))
    const others = this.world.get(Shops).all.flatMap(({ id }) => shelves.of(id))
    // The others include the firm's own shops, hence the test of isMine. A product that stands
    // nowhere passes here and gets its 404 from find below.
    if (!isMine && others.some(({ product }) => product.id === productId)) refuse(403, 'Not a product of yours')
    shelves.replace(this.shopsOf(me), productId, { ...this.find(me, productId), displayName })
  }

  delete(me: Person, productId: string): void {
    if (!may(me, 'manageProducts')) refuse(403, { code: 'not_allowed', error: 'Not for this role' })
    // Called for its 404 alone, since replace passes over a product that isn't there without a
    // word.
    this.find(me, productId)
    this.world.get(Shelves).replace(this.shopsOf(me), productId, undefined)
  }

  /**
   * The first shop of the firm that has the product answers for all of them.
   */
  find(me: Person, productId: string): Product {
    for (const shopId of this.shopsOf(me)) {
      const line = this.world
        .get(Shelves)
        .of(shopId)
        .find(({ product }) => product.id === productId)
      if (line) return line.product
    }
    return refuse(404, 'No such product')
  }

  /** A product is the firm's, not one shop's. */
  shopsOf = ({ tenantId }: Person): string[] =>
    this.world
      .get(Shops)
      .all.filter((shop) => shop.tenantId === tenantId)
      .map(({ id }) => id)
}
