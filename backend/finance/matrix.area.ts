/*
 * Answers the finance matrix, its insights and its export. Each request first passes the role
 * check in asking, which also gives the tenant, then settles the shops and the days, and has the
 * figures worked out anew. The export flattens the same matrix into rows, stores them as a file
 * and answers its address. Only the dismissed insights and the exported files are remembered
 * between requests, both in memory.
 */
import type { Context } from 'hono'
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { done, mayOnly, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { type Cell, ExportedFiles, tableFile } from './ExportedFiles.ts'
import { matrixDays } from './matrixDays.ts'
import { cashOf, expensesOf, inventoryOf, salesOf } from './matrixFigures.ts'
import { insightsOf } from './matrixInsights.ts'

const MATRIX = '/api/finance/matrix'

/** All figures of some shops' money side by side. Nothing is kept: each is added up from what the world holds. */
export default area((api, world) => {
  // Holds tenant and insight id with a space between, so one firm's dismissal hides nothing from
  // another.
  const dismissed = new Set<string>()

  const asking = (c: Context) => {
    const me = world.who(c)
    mayOnly(me, ['owner', 'admin', 'manager'], 'see the finance matrix')
    return me
  }
  // This also registers the route that hands the files out, under the same role check.
  const exports = new ExportedFiles(api, `${MATRIX}/exports`, asking)
  // Insights are worked out in full and the dismissed ones dropped afterwards. An id stands for a
  // kind and a set of shops, so a dismissal for one shop doesn't hide the insight for two.
  const insights = (c: Context, shopIds: readonly string[]) =>
    insightsOf(world, shopIds, businessToday(world.clock.now())).filter(
      ({ id }) => !dismissed.has(`${asking(c).tenantId} ${id}`),
    )
  const shopsOf = (c: Context) => world.get(Shops).idsFor(asking(c), c.req.query('shop_id'))
  const matrix = (c: Context) => {
    const shopIds = shopsOf(c)
    const { period = 'today', include_insights, start_date, end_date, shop_id = null } = c.req.query()
    // A time behind the day is cut off before reading.
    const [from, to] = [start_date, end_date].map((date) => readIsoDay(date?.slice(0, 10)))
    const named = matrixDays(period, businessToday(world.clock.now()))
    // Two readable dates win over the period, even over an unknown one. With only one of them the
    // period decides, and an unknown word is refused.
    const days = from && to ? { from, to } : (named ?? refuse(422, 'Unknown period'))
    // Comes first because the inventory needs the bottles sold in these days for its turnover
    // rate.
    const sales = salesOf(world, shopIds, days)
    return {
      sales,
      cash: cashOf(world, shopIds, days),
      inventory: inventoryOf(
        world,
        shopIds,
        sales.category_breakdown.reduce((sum, { count }) => sum + count, 0),
      ),
      expenses: expensesOf(world, shopIds, days),
      insights: include_insights === 'true' ? insights(c, shopIds) : [],
      generated_at: world.clock.now().toISOString(),
      period,
      shop_id,
    }
  }

  api.get(MATRIX, (c) => done(matrix(c)))
  api.get(`${MATRIX}/insights`, (c) => done(insights(c, shopsOf(c))))

  api.post(`${MATRIX}/insights/:id/dismiss`, (c) => {
    dismissed.add(`${asking(c).tenantId} ${c.req.param('id')}`)
    return done(null)
  })

  api.get(`${MATRIX}/export`, async (c) => {
    const { tenantId } = asking(c)
    // The rows are made before the format is looked at, so an unknown period is refused ahead of
    // an unknown format.
    const rows = rowsOf(matrix(c))
    const format = c.req.query('format')
    if (format !== 'csv' && format !== 'excel') return refuse(422, 'This format is not available')
    return done({ download_url: exports.add(tenantId, await tableFile(format, rows)) })
  })
})

/**
 * Only the parts that rowsOf puts into the table; insights are not exported.
 */
interface Matrix {
  readonly sales: ReturnType<typeof salesOf>
  readonly cash: ReturnType<typeof cashOf>
  readonly inventory: ReturnType<typeof inventoryOf>
  readonly expenses: ReturnType<typeof expensesOf>
}

/**
 * Figures stay numbers and are not turned into text here, so a variance of -40 reaches the file as
 * -40 and isn't taken for a formula.
 */
function rowsOf({ sales, cash, inventory, expenses }: Matrix): readonly (readonly Cell[])[] {
  return [
    ['Section', 'Figure', 'Value'],
    ['Sales', 'Total', sales.total_amount],
    ['Sales', 'Transactions', sales.transaction_count],
    ['Sales', 'Target', sales.target],
    ...sales.category_breakdown.map(({ category, amount }) => ['Sales', category, amount]),
    ['Cash', 'Opening', cash.opening_balance],
    ['Cash', 'Received', cash.total_received],
    ['Cash', 'Paid', cash.total_paid],
    ['Cash', 'Balance', cash.actual_balance],
    ['Cash', 'Variance', cash.variance],
    ['Inventory', 'Items', inventory.total_items],
    ['Inventory', 'Low stock', inventory.low_stock_count],
    ['Inventory', 'Out of stock', inventory.out_of_stock_count],
    ['Expenses', 'Total', expenses.total_spent],
    ['Expenses', 'Budget', expenses.budgeted],
    ...expenses.categories.map(({ name, amount }) => ['Expenses', name, amount]),
  ]
}
