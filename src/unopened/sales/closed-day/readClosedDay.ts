import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { sumOfRecords } from '#data/sales/sales/dayTotals.ts'
import { DayClosingService } from '#unopened/sales/day-close/DayClosingService.ts'

/** The sales of a day, what was sold by those that count, in rupees, and its closing if it has one. */
export async function readClosedDay(app: App, shopId: string, day: IsoDay) {
  const sales = await salesOfDay(app.get(ApiClient), shopId, day)
  if (!sales) return undefined
  const { data } = await app.get(DayClosingService).load(day, shopId)
  // Nobody has said whether the day is closed: "open" would be a guess.
  if (!data) return undefined
  const { approved, pending } = sumOfRecords(sales.records)
  const closing = Object.keys(data).length > 0 ? data : undefined
  return { records: sales.records, sold: approved + pending, closing }
}
