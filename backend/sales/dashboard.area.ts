/*
 * Answers one request with the sales, money, stock and team figures for the shops and days asked
 * for. Shops and days are settled first, and nearly all the rest is added up from the same sheets
 * of that range. Three parts have a reach of their own: waiting sheets are counted over all days,
 * stock is as it stands now, and team and personal status look at the last day of the range. What
 * is told about the team and about oneself depends on the role.
 */
import { businessToday, type DayRange, readIsoDay } from '#core/time/businessDay.ts'
import { sizeBucket } from '#unopened/homes/dashboard/sizeBucket.ts'
import { done } from '../answers.ts'
import { area } from '../area.ts'
import { expensesOf, sheetsOf } from '../finance/matrixFigures.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales, paidOf, productOf } from './DailySales.ts'
import { daysOfFilter } from './daysOfFilter.ts'

/**
 * These roles get the team's status and the flags for approvals.
 */
const DECIDERS = ['manager', 'admin', 'owner']
/**
 * How many products and how many sheets the two short lists name at most.
 */
const [TOP, RECENT] = [5, 10]

type Query = Readonly<Record<string, string | undefined>>

function daysOf({ date_filter = 'today', start_date, end_date }: Query, now: Date): DayRange {
  const [from, to] = [start_date, end_date].map(readIsoDay)
  // Own dates count only with the filter `custom` and when both can be read; otherwise the
  // filter's name goes to `daysOfFilter`, counted from today's business day.
  return date_filter === 'custom' && from && to ? { from, to } : daysOfFilter(date_filter, businessToday(now))
}

const amountOf = (some: readonly DailySale[]) => some.reduce((sum, { amount }) => sum + amount, 0)
const having = (some: readonly DailySale[], status: DailySale['status']) => some.filter((one) => one.status === status)

/**
 * Used for all sheets together and for each shop alone, so both are split in the same way. Cash
 * and UPI come from `paidOf`; card is 0 for a sheet without a `paid` part.
 */
function paidFor(some: readonly DailySale[]) {
  const sumOf = (rupees: (sale: DailySale) => number) => some.reduce((sum, sale) => sum + rupees(sale), 0)
  return {
    cash_amount: sumOf((sale) => paidOf(sale).cash),
    card_amount: sumOf(({ paid }) => paid?.card ?? 0),
    upi_amount: sumOf((sale) => paidOf(sale).upi),
    credit_amount: sumOf(({ credit }) => credit),
  }
}

/** Those that count: nobody owes anything for a purchase that still waits. */
function purchasesOf(world: World, shopIds: readonly string[], { from, to }: DayRange) {
  const purchases = world.get(Purchases)
  // Gives back just the amounts, one for each purchase: the caller uses their sum and also their
  // number. Both ends of the range count.
  return purchases.all
    .filter(({ shopId, status }) => shopIds.includes(shopId) && ['approved', 'received'].includes(status))
    .filter((one) => purchases.dayOf(one) >= from && purchases.dayOf(one) <= to)
    .map((one) => purchases.toJson(one).total_amount)
}

const submissionOf = (person: Person, sheets: readonly DailySale[]) => {
  // One sheet is enough for `submitted`, whatever its status. With several, `record_status` is
  // that of the first, while the amount adds up all of them. Without a sheet `record_status` is
  // left out.
  const own = sheets.filter(({ createdById }) => createdById === person.id)
  return {
    salesman_name: fullName(person),
    status: own.length ? 'submitted' : 'missing',
    ...(own[0] && { record_status: own[0].status }),
    total_amount: amountOf(own),
  }
}

/** Which salesmen have sent in their sale of a day. */
function teamOf(world: World, shopIds: readonly string[], day: DayRange['to']) {
  const shops = world.get(Shops).all.filter(({ id }) => shopIds.includes(id))
  const told = shops.map(({ id, name }) => {
    // Only this shop's sheets, so a salesman with two shops is told in each, and may have
    // submitted in one and be missing in the other. He then counts twice in the totals.
    const sheets = sheetsOf(world, [id], { from: day, to: day })
    const people = world.get(People).all.filter((one) => one.role === 'salesman' && one.shopIds.includes(id))
    // Who is inactive or removed isn't expected to send anything and so can't be missing.
    const salesmen = people.filter(({ isActive, isRemoved }) => isActive && !isRemoved)
    const submissions = salesmen.map((one) => submissionOf(one, sheets))
    const submitted_count = submissions.filter(({ status }) => status === 'submitted').length
    const missing_count = submissions.length - submitted_count
    return { shop_name: name, submitted_count, missing_count, salesmen: submissions }
  })
  // The cast is needed because `map` gives a plain array, whose places may be undefined for the
  // type checker.
  const [submitted, missing] = (['submitted_count', 'missing_count'] as const).map((key) =>
    told.reduce((sum, shop) => sum + shop[key], 0),
  ) as [number, number]
  // 3 submitted and 1 missing give a rate of 75. Without salesmen the rate is 0, as dividing by
  // zero would give NaN. Shops without salesmen are left out of `shops` but add nothing to the
  // sums anyway.
  const all = submitted + missing
  return {
    date: day,
    total_salesmen: all,
    total_submitted: submitted,
    total_missing: missing,
    submission_rate: all ? (submitted / all) * 100 : 0,
    shops: told.filter(({ salesmen }) => salesmen.length > 0),
    members: told.flatMap(({ salesmen }) => salesmen.map(({ salesman_name: name, status }) => ({ name, status }))),
  }
}

/** The figures at the top of the older homes, added up from what the world holds. */
export default area((api, world) => {
  api.get('/api/sales/dashboard/summary', (c) => {
    const me = world.who(c)
    const query: Query = c.req.query()
    const shopIds = world.get(Shops).idsFor(me, query.shop_id)
    const days = daysOf(query, world.clock.now())
    const sheets = sheetsOf(world, shopIds, days)
    // Cut from the sheets of the range, unlike `waiting` further down.
    const [pending, approved] = [having(sheets, 'pending'), having(sheets, 'approved')]
    const lines = sheets.flatMap((sheet) => sheet.lines)
    // Pairs of product id and its lines from all sheets. Their number is the count of different
    // products sold, and the best sellers are picked from them by amount.
    const products = [...Map.groupBy(lines, productOf)]
    // Joined shop by shop, so a product in stock at two shops stands here twice. Shelves without
    // bottles don't count as stocked.
    const shelves = shopIds.flatMap((id) => world.get(Shelves).of(id)).filter(({ bottles }) => bottles > 0)
    // Takes both products and sheet lines, as either has a category and a size. The set keeps each
    // bucket once, so what is stocked can be held against what was sold.
    const bucketsOf = (some: readonly { category: string; size: string }[]) => [
      ...new Set(some.map(({ category, size }) => sizeBucket(category, size))),
    ]
    const bought = purchasesOf(world, shopIds, days)
    const nameOf = (id: string) => world.get(People).withId(id)
    const shops = world.get(Shops).all.filter(({ id }) => shopIds.includes(id))
    // Decides on three flags in `role_context` and on whether the team's status is worked out at
    // all.
    const mayDecide = DECIDERS.includes(me.role)
    // Not bound to the days asked for: a sheet still waiting from last week counts in the outer
    // `pending_sales`, but not in the one under `todays_sales` when only today is asked for.
    const waiting = world.get(DailySales).all.filter(({ shopId }) => shopIds.includes(shopId))
    // The last day alone, as `my_status` tells of one day even when the range is a month.
    const mine = sheetsOf(world, shopIds, { from: days.to, to: days.to })
    return done({
      pending_sales: having(waiting, 'pending').length,
      pending_returns: 0,
      todays_sales: {
        total_sales: sheets.length,
        total_amount: amountOf(sheets),
        approved_sales: approved.length,
        approved_amount: amountOf(approved),
        pending_sales: pending.length,
        pending_amount: amountOf(pending),
      },
      todays_returns: {},
      total_revenue: amountOf(sheets),
      total_due: sheets.reduce((sum, { credit }) => sum + credit, 0),
      ...paidFor(sheets),
      expense_amount: expensesOf(world, shopIds, days).total_spent,
      purchase_amount: bought.reduce((sum, amount) => sum + amount, 0),
      purchase_count: bought.length,
      unique_products_sold: products.length,
      total_stocked_products: shelves.length,
      stocked_size_buckets: bucketsOf(shelves.map(({ product }) => product)),
      covered_size_buckets: bucketsOf(lines),
      shop_summaries: shops.map(({ id, name }) => {
        // A shop without sheets in the range is still listed, with zeros and an empty name.
        const own = sheets.filter(({ shopId }) => shopId === id)
        const open = having(own, 'pending')
        // The name comes from the first sheet only, even when several people have sent one. If
        // there is no sheet or its maker isn't found, the name is empty.
        const salesman = own[0] && nameOf(own[0].createdById)
        return {
          shop_id: id,
          shop_name: name,
          total_sales: own.length,
          total_amount: amountOf(own),
          pending_sales: open.length,
          pending_amount: amountOf(open),
          ...paidFor(own),
          salesman_name: salesman ? fullName(salesman) : '',
        }
      }),
      top_products: products
        .map(([id, some]) => ({
          product_id: id,
          product_name: some[0]!.name,
          brand_name: some[0]!.brand,
          category_name: some[0]!.category,
          total_quantity: some.reduce((sum, { qty }) => sum + qty, 0),
          total_amount: some.reduce((sum, { amount }) => sum + amount, 0),
        }))
        .toSorted((a, b) => b.total_amount - a.total_amount)
        .slice(0, TOP),
      recent_sales: sheets
        .toSorted((a, b) => b.createdAt.localeCompare(a.createdAt))
        .slice(0, RECENT)
        .map((sale) => {
          // A sheet whose maker can't be found is still listed, with an empty name.
          const salesman = nameOf(sale.createdById)
          return {
            id: sale.id,
            type: 'daily_sale',
            number: sale.day,
            shop_name: shops.find(({ id }) => id === sale.shopId)?.name,
            salesman_name: salesman ? fullName(salesman) : '',
            amount: sale.amount,
            status: sale.status,
            created_at: sale.createdAt,
          }
        }),
      generated_at: world.clock.now().toISOString(),
      role_context: {
        role: me.role,
        display_role: me.role.replace('_', ' '),
        show_all_shops: me.shopIds.length > 1,
        show_team_tracker: mayDecide,
        show_approvals: mayDecide,
        can_approve: mayDecide,
        can_revert: me.role === 'admin',
      },
      ...(mayDecide && { team_status: teamOf(world, shopIds, days.to) }),
      ...(me.role === 'salesman' && { my_status: { ...submissionOf(me, mine), shop_name: shops[0]?.name } }),
    })
  })
})
