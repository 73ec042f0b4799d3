import { addDays, type DayRange, firstOfMonth, type IsoDay } from '#core/time/businessDay.ts'

/** The days that a "date_filter" means, in the words of the dashboard or in those of a page's chips. */
export function daysOfFilter(filter: string, today: IsoDay): DayRange {
  const yesterday = addDays(today, -1)
  const lastMonth = addDays(firstOfMonth(today), -1)
  const days: Readonly<Record<string, DayRange>> = {
    yesterday: { from: yesterday, to: yesterday },
    last_7_days: { from: addDays(today, -6), to: today },
    last_30_days: { from: addDays(today, -29), to: today },
    this_month: { from: firstOfMonth(today), to: today },
    '7d': { from: addDays(today, -6), to: today },
    '15d': { from: addDays(today, -15), to: yesterday },
    '30d': { from: addDays(today, -29), to: today },
    last_month: { from: firstOfMonth(lastMonth), to: lastMonth },
  }
  return days[filter] ?? { from: today, to: today }
}
