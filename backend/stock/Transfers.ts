/*
 * Holds the transfers between shops and carries them from pending to one final status. ask only
 * records the wish; decide checks that the person sees the transfer, has the right to that end and
 * finds it pending, and an approval then moves the bottles on both shelves. Names and stock in the
 * JSON are looked up at each call, so an old transfer shows today's figures. A change builds a new
 * array and new objects, which keeps earlier results as they were.
 */
import { mayOnly, refuse } from '../answers.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { runsTheShop } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { demoTransfers } from './demoTransfers.ts'
import { Shelves } from './Shelves.ts'

export interface TransferLine {
  readonly id: string
  readonly productId: string
  readonly quantity: number
}

export interface Transfer {
  readonly id: string
  readonly tenantId: string
  /** What people call it. */
  readonly ref: string
  readonly fromShopId: string
  readonly toShopId: string
  readonly day: string
  readonly notes: string
  readonly lines: readonly TransferLine[]
  readonly askedBy: string
  readonly createdAt: string
  readonly status: 'pending' | 'approved' | 'rejected' | 'cancelled'
  /**
   * Whoever ended it, also by rejecting or taking it back; absent while pending.
   */
  readonly decidedBy?: string
  readonly reason?: string
}

/**
 * The ways out of pending. The type makes a reason compulsory for a rejection and leaves it out of
 * the others.
 */
type End = { readonly status: 'approved' | 'cancelled' } | { readonly status: 'rejected'; readonly reason: string }

/** Bottles that one shop asks to send to another. They stay with the sender until the receiver has them. */
export class Transfers {
  /** The newest first. */
  all: readonly Transfer[]
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoTransfers(world)
    world.shows('stock_transfers', () => this.all.map(this.toJson))
  }

  /**
   * Being at either end is enough, so sender and receiver see the same transfer.
   */
  seenBy = ({ shopIds }: Person): readonly Transfer[] =>
    this.all.filter(({ fromShopId, toShopId }) => shopIds.includes(fromShopId) || shopIds.includes(toShopId))

  /**
   * A transfer the person can't see gets the same 404 as one that doesn't exist.
   */
  of = (person: Person, id: string): Transfer =>
    this.seenBy(person).find((one) => one.id === id) ?? refuse(404, 'No such transfer')

  ask(by: Person, asked: Pick<Transfer, 'fromShopId' | 'toShopId' | 'day' | 'notes' | 'lines'>): Transfer {
    // The ref counts on from the length of the list: with six transfers the next is TR-107. This
    // stays unique only as long as transfers are never removed from the list.
    const transfer: Transfer = {
      ...asked,
      id: crypto.randomUUID(),
      tenantId: by.tenantId,
      ref: `TR-${101 + this.all.length}`,
      askedBy: by.id,
      createdAt: this.world.clock.now().toISOString(),
      status: 'pending',
    }
    this.all = [transfer, ...this.all]
    return transfer
  }

  /**
   * Returns the decided transfer, which keeps its place in the list.
   */
  decide(id: string, by: Person, end: End): Transfer {
    const before = this.of(by, id)
    this.checkRight(before, by, end)
    if (before.status !== 'pending') {
      refuse(409, { code: 'transfer_not_pending', message: `This transfer is already ${before.status}` })
    }
    // The move comes before the new status is stored. If the sender has too little, move refuses
    // and the transfer stays pending, to be tried again later.
    if (end.status === 'approved') this.move(before)
    const decided = { ...before, ...end, decidedBy: by.id }
    this.all = this.all.map((one) => (one.id === id ? decided : one))
    return decided
  }

  /** The receiver decides; the sender takes back. */
  private checkRight({ toShopId, fromShopId, askedBy }: Transfer, by: Person, { status }: End): void {
    // Whoever asked may take it back whatever their role; others must run the sending shop. The
    // return keeps the receiver's rules below from applying to them.
    if (status === 'cancelled') {
      const runsSender = runsTheShop(by) && by.shopIds.includes(fromShopId)
      if (askedBy !== by.id && !runsSender) refuse(403, 'Only the sending shop takes it back')
      return
    }
    mayOnly(by, ['assistant_manager', 'manager', 'admin', 'owner'], 'decide_transfer')
    if (!by.shopIds.includes(toShopId)) refuse(403, 'Only the receiving shop decides')
  }

  /** All of it or nothing. */
  private move({ fromShopId, toShopId, lines }: Transfer): void {
    const shelves = this.world.get(Shelves)
    // Lines of one product are summed before the check. With 8 bottles there, lines of 5 and 4
    // would each pass alone, but together they need 9 and are refused.
    const wanted = Map.groupBy(lines, ({ productId }) => productId)
    for (const [productId, same] of wanted) {
      // Every product is checked before the loop below moves the first bottle; a refusal halfway
      // through the moves would leave part of the transfer done.
      const there = this.bottles(fromShopId, productId)
      const bottles = same.reduce((sum, { quantity }) => sum + quantity, 0)
      if (there < bottles) {
        const name = this.product(fromShopId, productId)?.name ?? 'this product'
        refuse(409, {
          code: 'insufficient_stock',
          message: `${this.shopName(fromShopId)} has only ${Math.max(0, there)} of ${name}, not ${bottles}`,
        })
      }
    }
    // Each line adds to the receiver what it takes from the sender, so the sum over both shops
    // stays the same.
    for (const { productId, quantity } of lines) {
      shelves.move(toShopId, productId, quantity)
      shelves.move(fromShopId, productId, -quantity)
    }
  }

  toJson = (transfer: Transfer) => {
    const { id, fromShopId, toShopId, lines, status } = transfer
    // The default lets a transfer without `decidedBy` be looked up too; an unknown person gives
    // undefined instead of a name.
    const nameOf = (personId = '') => {
      const person = this.world.get(People).withId(personId)
      return person && fullName(person)
    }
    return {
      id,
      from_shop_id: fromShopId,
      from_shop_name: this.shopName(fromShopId),
      to_shop_id: toShopId,
      to_shop_name: this.shopName(toShopId),
      transfer_ref: transfer.ref,
      status,
      transfer_date: transfer.day,
      notes: transfer.notes || null,
      item_count: lines.length,
      total_quantity: lines.reduce((sum, { quantity }) => sum + quantity, 0),
      requested_by_name: nameOf(transfer.askedBy),
      approved_by_name: status === 'approved' ? nameOf(transfer.decidedBy) : null,
      reject_reason: transfer.reason ?? null,
      created_at: transfer.createdAt,
      items: lines.map((line) => {
        // Taken from the sender's shelf, as is the stock below. If the sender no longer has the
        // product, its name and size are empty and the stock is 0, but the line still appears.
        const product = this.product(fromShopId, line.productId)
        return {
          id: line.id,
          product_id: line.productId,
          product_name: product?.name ?? '',
          size: product?.size ?? '',
          quantity: line.quantity,
          current_available: this.bottles(fromShopId, line.productId),
        }
      }),
    }
  }

  private line = (shopId: string, productId: string) =>
    this.world
      .get(Shelves)
      .of(shopId)
      .find(({ product }) => product.id === productId)
  private product = (shopId: string, productId: string) => this.line(shopId, productId)?.product
  /**
   * No line on the shelf means 0 bottles, which makes the check in move refuse a product the shop
   * doesn't carry.
   */
  private bottles = (shopId: string, productId: string): number => this.line(shopId, productId)?.bottles ?? 0
  private shopName = (id: string): string => this.world.get(Shops).withId(id)?.name ?? ''
}
