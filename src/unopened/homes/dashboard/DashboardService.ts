/*
 * Turns a period and an optional shop into one request for the summary, and has the answer read by
 * `readDashboardSummary`, so callers get the app's names and never the wire's. The filter's name
 * goes out every time, dates only beside "custom".
 */
import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DashboardSummary, readDashboardSummary } from './DashboardSummary.ts'

export type DateFilterOption = 'today' | 'yesterday' | 'last_7_days' | 'last_30_days' | 'this_month' | 'custom'

interface SummaryQuery {
  readonly dateFilter: DateFilterOption
  /** They count only when the filter is "custom". */
  readonly startDate?: IsoDay | undefined
  readonly endDate?: IsoDay | undefined
  /** Every shop unless given. */
  readonly shopId?: string | undefined
}

const read = objectOf(readDashboardSummary)

/** The figures that stand on the older homes. */
export class DashboardService extends InApp {
  readonly #server = this.app.get(ApiClient)

  getSummary({ dateFilter, startDate, endDate, shopId }: SummaryQuery): Promise<ApiResponse<DashboardSummary>> {
    // Both dates or none: with one missing, `days` is undefined and spreading it adds nothing.
    // Dates left over beside "today" are dropped the same way.
    const days = dateFilter === 'custom' && startDate && endDate && { start_date: startDate, end_date: endDate }
    // Only undefined leaves the shop out; an empty text would still be sent as `shop_id`.
    const query = { date_filter: dateFilter, ...days, ...(shopId !== undefined && { shop_id: shopId }) }
    return this.#server.get('/api/sales/dashboard/summary', { query, read })
  }
}
