/*
 * Keeps tips, the pools they are gathered in and the payouts made from them. A pooled tip is tied
 * to an open pool of its shop when it is added; closing the pool divides its total by the pool's
 * method and turns the shares into a pending payout, which `take` then moves along the steps in
 * `STEPS`. Amounts are in rupees outside, but are added and divided in whole paise so that no
 * fraction gets lost.
 */
import { toPaise } from '#core/money/rupees.ts'
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { demoTips } from './demoTips.ts'

export interface Tip {
  readonly id: string
  readonly shopId: string
  /** In rupees. */
  readonly amount: number
  readonly at: Date
  readonly by: Person
  readonly employee?: Person | undefined
  readonly isPooled: boolean
  /**
   * Set once, when the tip is added. A pool's total goes by this id and not by the pool's `from`
   * and `to`.
   */
  readonly poolId?: string | undefined
}

export interface PoolMember {
  readonly person: Person
  readonly points: number
  readonly hours: number
  /** In rupees. */
  readonly sales: number
  readonly isEligible: boolean
}

export interface TipPool {
  readonly id: string
  readonly shopId: string
  readonly name: string
  /**
   * Decides which number of a member `weightOf` uses as the weight.
   */
  readonly method: 'equal' | 'hoursWorked' | 'salesBased' | 'pointsBased'
  readonly from: Date
  readonly to: Date
  readonly members: readonly PoolMember[]
  closed?: { readonly at: Date; readonly by: Person }
}

export type PayoutStatus = 'pending' | 'approved' | 'processing' | 'paid' | 'cancelled'

export interface Payout {
  readonly id: string
  readonly shopId: string
  readonly poolId?: string
  status: PayoutStatus
  readonly from: Date
  readonly to: Date
  readonly createdAt: Date
  readonly createdBy: Person
  approved?: { readonly at: Date; readonly by: Person }
  paid?: { readonly at: Date; readonly by: Person }
  /**
   * Worked out when the pool is closed and kept from then on.
   */
  readonly shares: readonly { readonly member: PoolMember; readonly amount: number }[]
}

/** From which status each step leads on, and to which one. */
const STEPS = {
  approve: { from: ['pending'], to: 'approved' },
  pay: { from: ['approved', 'processing'], to: 'paid' },
  cancel: { from: ['pending', 'approved'], to: 'cancelled' },
} as const

/** What customers have given to the staff, and how it is shared out. */
export class Tips {
  /** Newest first. */
  readonly all: Tip[] = []
  readonly pools: TipPool[] = []
  /** Newest first. */
  readonly payouts: Payout[] = []
  private readonly world: World

  constructor(world: World) {
    // Comes before `demoTips`, which receives this object while it is still being built; `add`
    // needs the world for its clock.
    this.world = world
    demoTips(world, this)
    world.shows('tips', () => this.all.map(({ by, employee, ...tip }) => ({ ...tip, phone: by.phone })))
    world.shows('tip_pools', () =>
      this.pools.map((pool) => ({ id: pool.id, name: pool.name, total: this.totalOf(pool), is_closed: !!pool.closed })),
    )
    world.shows('tip_payouts', () => this.payouts.map(({ id, status }) => ({ id, status })))
  }

  add(by: Person, shopId: string, amount: number, isPooled: boolean): Tip {
    // Takes the first open pool of the shop. If there is none, the tip stays marked as pooled but
    // counts towards no pool's total.
    const poolId = isPooled ? this.pools.find((pool) => pool.shopId === shopId && !pool.closed)?.id : undefined
    const tip = { id: crypto.randomUUID(), shopId, amount, isPooled, poolId, by, at: this.world.clock.now() }
    this.all.unshift(tip)
    return tip
  }

  totalOf = ({ id }: TipPool): number => sumOf(this.all.filter(({ poolId }) => poolId === id))

  /** Cut to paise; what is left goes to the first. */
  sharesOf(pool: TipPool): Payout['shares'] {
    const total = toPaise(this.totalOf(pool))
    // Members who aren't eligible weigh 0 but keep their place, so that weights, paise and members
    // match by index.
    const weights = pool.members.map((member) => (member.isEligible ? weightOf(pool, member) : 0))
    const all = weights.reduce((sum, weight) => sum + weight, 0)
    // When all weights are 0 nobody gets anything, and the check avoids dividing by zero.
    const paise = weights.map((weight) => (all ? Math.floor((total * weight) / all) : 0))
    const first = weights.findIndex((weight) => weight > 0)
    // Rounding down leaves a few paise over. 100 rupees for three equal members are 10000 paise,
    // 3333 each, and the one left makes 33.34, 33.33 and 33.33. The first with a weight gets it,
    // so a member who isn't eligible never does.
    if (first >= 0) paise[first]! += total - paise.reduce((sum, one) => sum + one, 0)
    return pool.members.map((member, at) => ({ member, amount: paise[at]! / 100 }))
  }

  close(me: Person, pool: TipPool): void {
    if (pool.closed) refuse(409, { message: 'This pool is closed already' })
    const now = this.world.clock.now()
    // An eligible member whose weight is 0 stays in the payout with an amount of 0.
    const shares = this.sharesOf(pool).filter(({ member }) => member.isEligible)
    const { shopId, from, to } = pool
    const payout: Payout = {
      ...{ id: crypto.randomUUID(), shopId, poolId: pool.id, from, to },
      ...{ status: 'pending', createdAt: now, createdBy: me, shares },
    }
    // From here on `add` passes this pool over, so its total can't grow beyond what the payout
    // shares out.
    pool.closed = { at: now, by: me }
    this.payouts.unshift(payout)
  }

  take(me: Person, payout: Payout, step: keyof typeof STEPS): void {
    const { from, to } = STEPS[step]
    // Checked before anything changes: approving a paid payout is refused with 409 and leaves it
    // as it was.
    if (!from.some((status) => status === payout.status)) refuse(409, { message: `This payout is ${payout.status}` })
    payout.status = to
    const done = { at: this.world.clock.now(), by: me }
    // Approving and paying note who did it and when; cancelling changes the status alone.
    if (step === 'approve') payout.approved = done
    if (step === 'pay') payout.paid = done
  }
}

/** In rupees. */
export const sumOf = (all: readonly { readonly amount: number }[]): number =>
  all.reduce((paise, { amount }) => paise + toPaise(amount), 0) / 100

/**
 * Only the proportion matters: 6 and 2 hours split 800 rupees into 600 and 200. With "equal"
 * everyone weighs 1.
 */
function weightOf({ method }: TipPool, { hours, sales, points }: PoolMember): number {
  if (method === 'hoursWorked') return hours
  if (method === 'salesBased') return sales
  return method === 'pointsBased' ? points : 1
}
