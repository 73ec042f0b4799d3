import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday, firstOfMonth, type IsoDay, mondayOf } from '#core/time/businessDay.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'

export const PERIODS = [
  { value: 'all', label: 'All' },
  { value: 'today', label: 'Today' },
  { value: 'week', label: 'This Week' },
  { value: 'month', label: 'This Month' },
] as const

export type Period = (typeof PERIODS)[number]['value']

/** The first day of a period that goes on until today; weeks begin on Monday. */
export function periodStart(period: Period, now: Date): IsoDay | undefined {
  const today = businessToday(now)
  if (period === 'today') return today
  if (period === 'week') return mondayOf(today)
  return period === 'month' ? firstOfMonth(today) : undefined
}

/** What one shop, or all, has spent in a period. */
export const expensesOf = (app: App, shopId: string | undefined, period: Period) =>
  new Load(app, (kept) =>
    kept.get(ExpenseService).getExpenses({ shopId, from: periodStart(period, app.get(ServerClock).now()) }),
  )
