/*
 * Fills a world's tip records with a sample week for its first shop: two pools, single tips, and
 * payouts in five statuses. Times are worked out from the world's clock and the Monday before it,
 * so no date is written down. The pools have to go in before the tips, since a tip finds its pool
 * by index in `tips.pools`, which must therefore start out empty. The same member objects serve
 * both the pools and the shares of the payouts.
 */
import { addDays, mondayOf, phoneToday, startOfDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { Payout, PayoutStatus, PoolMember, TipPool, Tips } from './Tips.ts'

/** [rupees, who got it, for which pool] */
const GIVEN: readonly [amount: number, phone: string, pool?: number][] = [
  [100, '9000000006', 0],
  [50, '9000000007'],
  [200, '9000000006', 0],
  [75.5, '9000000005', 1],
  [120, '9000000006'],
  [60, '9000000007', 0],
  [500, '9000000005', 1],
  [40, '9000000006'],
  [150, '9000000007', 0],
]

/**
 * Amounts go to `members` by position, so a row can hold three at most. Rows run from the newest
 * payout to the oldest.
 */
const PAYOUTS: readonly [status: PayoutStatus, amounts: readonly number[]][] = [
  ['pending', [210, 190]],
  ['approved', [325, 325]],
  ['processing', [180.5, 90]],
  ['paid', [400, 260, 240]],
  ['cancelled', [80]],
]

/** The first shop's week, from Monday to now, however short it is yet. */
export function demoTips(world: World, tips: Tips): void {
  const people = world.get(People)
  const shopId = world.get(Shops).all[0]!.id
  const now = world.clock.now()
  const monday = mondayOf(phoneToday(now))
  const [start, before] = [startOfDay(monday), startOfDay(addDays(monday, -7))]
  const manager = people.known('9000000003')
  // 0 is the start of Monday and 1 is now. Fractions in between never land in the future, even
  // early on a Monday.
  const moment = (part: number) => new Date(start.getTime() + (now.getTime() - start.getTime()) * part)

  const member = (phone: string, hours: number, sales: number, isEligible = true): PoolMember => ({
    person: people.known(phone),
    points: 1,
    hours,
    sales,
    isEligible,
  })
  const members = [member('9000000006', 48, 92_000), member('9000000007', 40, 71_000), member('9000000005', 20, 0)]
  const pool = (name: string, method: TipPool['method'], of: readonly PoolMember[]) =>
    tips.pools.push({ id: demoId(`tips ${name}`), shopId, name, method, from: start, to: now, members: of })
  pool('Counter', 'equal', members)
  pool('Evening shift', 'hoursWorked', [...members, member('9000000004', 30, 0, false)])

  // With nine tips the first falls at 1/10 of the week so far and the last at 9/10. `unshift` then
  // leaves the newest in front.
  GIVEN.forEach(([amount, phone, at], index) => {
    const poolId = at === undefined ? undefined : tips.pools[at]!.id
    tips.all.unshift({
      id: demoId(`tip ${index}`),
      shopId,
      amount,
      at: moment((index + 1) / (GIVEN.length + 1)),
      by: manager,
      employee: people.known(phone),
      isPooled: poolId !== undefined,
      poolId,
    })
  })

  PAYOUTS.forEach(([status, amounts], index) => {
    // Five rows give 5/6, 4/6 and so on down to 1/6, so pushing them in order keeps the newest
    // first.
    const createdAt = moment((PAYOUTS.length - index) / (PAYOUTS.length + 1))
    const step = { at: createdAt, by: manager }
    const payout: Payout = {
      id: demoId(`tips ${status}`),
      shopId,
      status,
      from: before,
      to: startOfDay(addDays(monday, -1)),
      createdAt,
      createdBy: manager,
      shares: amounts.map((amount, at) => ({ member: members[at]!, amount })),
      ...(['approved', 'processing', 'paid'].includes(status) && { approved: step }),
      ...(status === 'paid' && { paid: step }),
    }
    tips.payouts.push(payout)
  })
}
