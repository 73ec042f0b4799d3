/*
 * Holds cash handed from one person to another until the receiver answers. While a handover is
 * pending the book has no entry for it, so the giver's balance still includes the amount.
 * Accepting writes both sides through the cash book; rejecting changes the status alone.
 */
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { CashBook } from './CashBook.ts'

export interface CashHandover {
  readonly id: string
  readonly from: Person
  readonly to: Person
  readonly shopId: string
  /** In rupees. */
  readonly amount: number
  readonly notes: string
  readonly createdAt: Date
  readonly expiresAt: Date
  status: 'pending' | 'approved' | 'rejected'
}

/** Cash that somebody has handed over. It counts as his until the other one says that it has arrived. */
export class CashHandovers {
  readonly all: CashHandover[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const people = world.get(People)
    const now = world.clock.now().getTime()
    this.all.push({
      id: demoId('cash handed to the manager'),
      from: people.known('9000000006'),
      to: people.known('9000000003'),
      shopId: world.get(Shops).all[0]!.id,
      amount: 5000,
      notes: '',
      createdAt: new Date(now - 3_600_000),
      expiresAt: new Date(now + 24 * 3_600_000),
      status: 'pending',
    })
    world.shows('cash_collections', () => this.all)
  }

  /**
   * Running out is never written as a status: an expired handover stays pending and is merely left
   * out here. At the very moment of expiry it is gone from this list and decide refuses it too.
   */
  waiting = (): CashHandover[] =>
    this.all.filter(({ status, expiresAt }) => status === 'pending' && expiresAt > this.world.clock.now())

  decide(me: Person, id: string, isAccepted: boolean): CashHandover {
    const handover = this.all.find((one) => one.id === id) ?? refuse(404, 'No such collection')
    const { from, to, shopId, amount, expiresAt } = handover
    if (to !== me) refuse(403, 'Only the receiver can answer this collection')
    if (handover.status !== 'pending') refuse(409, 'collection is not pending')
    if (expiresAt <= this.world.clock.now()) refuse(409, 'collection expired')
    // Must come before the status changes. The book throws if the giver no longer holds the amount
    // in that shop, and the handover then stays pending and can be answered again.
    if (isAccepted) this.world.get(CashBook).move(from, to, { shopId, amount, kind: 'collection', id })
    return Object.assign(handover, { status: isAccepted ? 'approved' : 'rejected' })
  }
}
