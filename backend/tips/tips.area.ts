/*
 * Serves tips, pools, payouts and a summary over HTTP, and turns the stored records into the JSON
 * that clients get. Reads go through `seen`, which checks the role and narrows a list to the
 * caller's shops before a route filters it further. Changes to a pool or payout go through
 * `deciding`, which asks for a higher role and finds the record. The rules for closing, approving,
 * paying and cancelling are left to `Tips`; the functions at the end only shape its answers.
 */
import type { Context } from 'hono'
import { readShopTime } from '#core/time/shopTime.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { fullName } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type Payout, type PoolMember, sumOf, type Tip, type TipPool, Tips } from './Tips.ts'

const PATH = '/api/tips'
const DECIDE = ['manager', 'owner', 'admin'] as const

export default area((api, world) => {
  const tips = world.get(Tips)

  const reading = (c: Context) => {
    const me = world.who(c)
    mayOnly(me, ['executive', 'assistant_manager', ...DECIDE], 'see tips')
    return me
  }
  // The role check sits in here by way of `reading`, so a route that lists through `seen` needs
  // none of its own. One that reads `tips` directly would skip both the role and the shop.
  const seen = <T extends { readonly shopId: string }>(c: Context, all: readonly T[]): T[] => {
    const shopIds = world.get(Shops).idsFor(reading(c), c.req.query('shop_id'))
    return all.filter(({ shopId }) => shopIds.includes(shopId))
  }
  // Both ends count as inside the period, and a bound that wasn't read leaves its side open. The
  // query is read once, then the returned test runs for each record.
  const inPeriod = (c: Context) => {
    const [from, to] = ['start_date', 'end_date'].map((key) => readShopTime(c.req.query(key) ?? ''))
    return (at: Date) => (!from || at >= from) && (!to || at <= to)
  }
  // A missing, non-numeric or zero value turns into undefined and takes the default, so `limit=0`
  // still gives 50. With only `offset=100` the slice runs from 100 up to 150.
  const page = <T>(c: Context, all: readonly T[]) => {
    const [limit = 50, offset = 0] = ['limit', 'offset'].map((key) => Number(c.req.query(key) ?? NaN) || undefined)
    return all.slice(offset, offset + limit)
  }
  // The role is checked first, so who may not decide gets that refusal whether or not the id
  // exists. A record of another shop gets the same 404 as an unknown id, which doesn't give away
  // that it exists.
  const deciding = <T extends { readonly id: string; readonly shopId: string }>(c: Context, all: readonly T[]) => {
    const me = world.who(c)
    mayOnly(me, DECIDE, 'share out tips')
    const one = all.find(({ id, shopId }) => id === c.req.param('id') && me.shopIds.includes(shopId))
    return { me, one: one ?? refuse(404, 'Not found') }
  }

  // The period is applied before the page is cut, so `limit` counts matching tips and not all
  // stored ones.
  api.get(PATH, (c) => {
    const isAsked = inPeriod(c)
    return done({
      tips: page(
        c,
        seen(c, tips.all).filter(({ at }) => isAsked(at)),
      ).map(tipJson),
    })
  })
  // Readers may add tips too, not just those who decide. Only a literal `true` puts the tip into a
  // pool; the text "true" doesn't.
  api.post(PATH, async (c) => {
    const me = reading(c)
    const { shop_id, amount, add_to_pool } = await fieldsOf(c)
    const shop = world.get(Shops).of(me, shop_id)
    if (!isRupees(amount)) refuse(400, 'amount must be more than 0')
    return done(tipJson(tips.add(me, shop.id, amount, add_to_pool === true)), 'Tip added', 201)
  })

  api.get(`${PATH}/pools`, (c) => {
    // Compared as text: "false" finds pools without `closed`, "true" those with it, and any other
    // text finds none. Left out or empty, it filters nothing.
    const isClosed = c.req.query('is_closed')
    const asked = seen(c, tips.pools).filter(({ closed }) => !isClosed || isClosed === String(Boolean(closed)))
    return done({ pools: asked.map((pool) => poolJson(world, pool)) })
  })
  api.get(`${PATH}/pools/:id/distribution-preview`, (c) => {
    const pool = seen(c, tips.pools).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'Not found')
    return done({ employees: membersJson(tips, pool) })
  })
  api.post(`${PATH}/pools/:id/close`, (c) => {
    const { me, one } = deciding(c, tips.pools)
    tips.close(me, one)
    return done(poolJson(world, one))
  })

  api.get(`${PATH}/payouts`, (c) => {
    const status = c.req.query('status')
    const asked = seen(c, tips.payouts).filter((payout) => !status || payout.status === status)
    return done({ payouts: page(c, asked).map(payoutJson) })
  })
  // One route for each step. Whether a payout may take the step in its present status is decided
  // by `tips.take`, which changes the payout in place, so `one` is read again for the answer. A
  // cancelled payout is answered with null.
  for (const step of ['approve', 'pay', 'cancel'] as const) {
    api.post(`${PATH}/payouts/:id/${step}`, (c) => {
      const { me, one } = deciding(c, tips.payouts)
      tips.take(me, one, step)
      return done(step === 'cancel' ? null : payoutJson(one))
    })
  }

  api.get(`${PATH}/summary`, (c) => {
    const isAsked = inPeriod(c)
    const all = seen(c, tips.all).filter(({ at }) => isAsked(at))
    const payouts = seen(c, tips.payouts).filter(({ createdAt }) => isAsked(createdAt))
    // `paid(false)` is whatever is still to be paid out, not just the status "pending". The sample
    // payouts give 400 + 650 + 270.5 = 1320.5 there and 900 for `paid(true)`; the cancelled 80 is
    // in neither.
    const paid = (wanted: boolean) =>
      sumOf(
        payouts
          .filter(({ status }) => status !== 'cancelled' && (status === 'paid') === wanted)
          .flatMap(({ shares }) => shares),
      )
    const total = sumOf(all)
    // The average is rounded to whole paise: 1295.5 over nine tips is 143.944…, given as 143.94.
    // Without tips it is null, as 0 / 0 would be NaN.
    return done({
      total_tips: total,
      pooled_tips: sumOf(all.filter(({ isPooled }) => isPooled)),
      individual_tips: sumOf(all.filter(({ isPooled }) => !isPooled)),
      total_entries: all.length,
      avg_tip_amount: all.length ? Math.round((total * 100) / all.length) / 100 : null,
      pending_payouts: paid(false),
      paid_payouts: paid(true),
      period_start: c.req.query('start_date') ?? null,
      period_end: c.req.query('end_date') ?? null,
      by_employee: [...new Set(all.flatMap(({ employee }) => employee ?? []))].map((person) => {
        // People are told apart by object identity, here and in the Set, so a person must be the
        // same object on all their tips. Tips without an employee count in the totals but get no
        // row.
        const own = all.filter(({ employee }) => employee === person)
        return {
          employee_id: person.id,
          employee_name: fullName(person),
          total_earned: sumOf(own),
          tip_count: own.length,
        }
      }),
    })
  })
})

/**
 * Absent values become null because JSON drops undefined keys.
 */
const tipJson = ({ id, shopId, amount, at, by, employee, isPooled, poolId }: Tip) => ({
  id,
  shop_id: shopId,
  employee_id: employee?.id ?? null,
  employee_name: employee ? fullName(employee) : null,
  amount,
  created_at: at.toISOString(),
  is_pooled: isPooled,
  pool_id: poolId ?? null,
  created_by: by.id,
})

const memberJson = ({ person, points, hours, sales }: PoolMember) => ({
  employee_id: person.id,
  employee_name: fullName(person),
  points,
  hours_worked: hours,
  sales_amount: sales,
})

/**
 * Members who aren't eligible stay in the list, marked by `is_eligible`. The id is put together
 * from pool and person, so it is the same on each call.
 */
const membersJson = (tips: Tips, pool: TipPool) =>
  tips.sharesOf(pool).map(({ member, amount }) => ({
    id: `${pool.id}-${member.person.id}`,
    pool_id: pool.id,
    ...memberJson(member),
    share_amount: amount,
    is_eligible: member.isEligible,
  }))

/**
 * Total, shares and entries are worked out from the tips at each call, so a new tip shows up at
 * once. `created_at` repeats the start of the period.
 */
function poolJson(world: World, pool: TipPool) {
  const tips = world.get(Tips)
  return {
    id: pool.id,
    shop_id: pool.shopId,
    name: pool.name,
    type: 'pooled',
    distribution_method: pool.method,
    total_amount: tips.totalOf(pool),
    period_start: pool.from.toISOString(),
    period_end: pool.to.toISOString(),
    is_closed: pool.closed !== undefined,
    closed_at: pool.closed?.at.toISOString() ?? null,
    closed_by: pool.closed?.by.id ?? null,
    created_at: pool.from.toISOString(),
    employees: membersJson(tips, pool),
    entries: tips.all.filter(({ poolId }) => poolId === pool.id).map(tipJson),
  }
}

/**
 * The total is added up from the shares. Items have no paid state of their own: they all turn paid
 * together with the payout.
 */
const payoutJson = (payout: Payout) => ({
  id: payout.id,
  shop_id: payout.shopId,
  pool_id: payout.poolId ?? null,
  status: payout.status,
  total_amount: sumOf(payout.shares),
  employee_count: payout.shares.length,
  period_start: payout.from.toISOString(),
  period_end: payout.to.toISOString(),
  created_at: payout.createdAt.toISOString(),
  created_by: payout.createdBy.id,
  created_by_name: fullName(payout.createdBy),
  approved_at: payout.approved?.at.toISOString() ?? null,
  approved_by: payout.approved?.by.id ?? null,
  paid_at: payout.paid?.at.toISOString() ?? null,
  paid_by: payout.paid?.by.id ?? null,
  items: payout.shares.map(({ member, amount }) => ({
    id: `${payout.id}-${member.person.id}`,
    payout_id: payout.id,
    ...memberJson(member),
    amount,
    is_paid: payout.status === 'paid',
    paid_at: payout.paid?.at.toISOString() ?? null,
  })),
})
