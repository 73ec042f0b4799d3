/*
 * Turns the matrix figures into short messages for the shops asked about. It takes the last thirty
 * days of cash, sales and expenses, the stock as it is now and yesterday's sales, and tests each
 * against one condition. What holds becomes an insight with a stable id, by which a caller can
 * hide it.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import type { World } from '../World.ts'
import { cashOf, expensesOf, inventoryOf, salesOf } from './matrixFigures.ts'

interface Insight {
  readonly kind: string
  readonly severity: string
  readonly title: string
  readonly description: string
  readonly action_label?: string
}

/**
 * The minus is left out because the sentence already tells the direction: a variance of -50 reads
 * as 50 taken out.
 */
const rupees = (amount: number) => formatRupees(amount, { paise: 'whenNeeded', minus: 'none' })

/** Of the last thirty days, whatever period is shown: on the first of a month there would be nothing to say. */
export function insightsOf(world: World, shopIds: readonly string[], today: IsoDay) {
  // 29 days back and today itself make thirty.
  const month = { from: addDays(today, -29), to: today }
  const yesterday = { from: addDays(today, -1), to: addDays(today, -1) }
  const cash = cashOf(world, shopIds, month)
  // The 0 for bottles sold only affects the turnover rate, which isn't used here.
  const stock = inventoryOf(world, shopIds, 0)
  const sales = salesOf(world, shopIds, month)
  const spent = expensesOf(world, shopIds, month)
  // For a single day the period before is the day before. If that day sold nothing, growth is 0
  // and no fall is told.
  const last = salesOf(world, shopIds, yesterday)
  // A condition that doesn't hold leaves false in its place, and the order here is the order of
  // the answer.
  const found: (Insight | false)[] = [
    cash.variance < 0 && {
      kind: 'cash_short',
      severity: 'critical',
      title: 'Cash is short',
      description: `Corrections of the last 30 days took ${rupees(cash.variance)} out of the books.`,
    },
    stock.out_of_stock_count > 0 && {
      kind: 'empty_shelf',
      severity: 'warning',
      title: 'Empty shelves',
      description: `${stock.out_of_stock_count} products have no bottle left.`,
      action_label: 'View stock',
    },
    spent.budgeted > 0 &&
      spent.total_spent > spent.budgeted && {
        kind: 'budget_passed',
        severity: 'warning',
        title: 'Budget passed',
        description: `${rupees(spent.total_spent)} spent in the last 30 days, ${rupees(spent.budgeted)} planned.`,
      },
    last.growth_percent < 0 && {
      kind: 'falling_sales',
      severity: 'info',
      title: 'Sales are falling',
      description: `Yesterday ${rupees(last.total_amount)}, the day before ${rupees(last.previous_period)}.`,
    },
    sales.target > 0 &&
      sales.total_amount >= sales.target && {
        kind: 'target_reached',
        severity: 'success',
        title: 'Target reached',
        description: `${rupees(sales.total_amount)} sold in the last 30 days.`,
      },
  ]
  return found.flatMap((insight) => {
    if (!insight) return []
    const { kind, action_label = null, ...said } = insight
    // The id rests on kind and shops, not on amounts, so it stays the same while the figures
    // change. Sorting makes the order of the shops irrelevant, and the copy keeps the caller's
    // list as it was.
    return { id: demoId(`${kind} ${[...shopIds].sort()}`), type: kind, action_label, action_url: null, ...said }
  })
}
