import { sumRupees } from '#core/money/rupees.ts'
import { addDays, type DayRange, firstOfMonth, type IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { hasAllItems } from '#data/sales/sales/sheetRules.ts'
import type { BvPeriod } from '#kit/controls/Segment.tsx'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { sizeBucket } from '#unopened/homes/dashboard/sizeBucket.ts'

type Sheets = readonly DailySalesRecord[]
type Deductions = Pick<DashboardSummary, 'purchaseAmount' | 'purchaseCount' | 'expenseAmount'>

/** The days of a period that ends at the chosen one. */
export function periodRange(period: BvPeriod, day: IsoDay, chosen: DayRange | undefined): DayRange {
  if (period === 'Custom') return chosen ?? { from: day, to: day }
  const from = { Day: day, Week: addDays(day, -6), Month: firstOfMonth(day) }[period]
  return { from, to: day }
}

/** What waits for approval has a figure of its own here. */
export const isCounted = ({ status }: DailySalesRecord): boolean => status === 'approved'

const sumOf = <T>(all: readonly T[], rupees: (one: T) => number): number => sumRupees(all.map(rupees))

export const saleOf = (sheets: Sheets): number => sumOf(sheets.filter(isCounted), ({ totalSales }) => totalSales)

/** From here on the two sums are different ones, in rupees. */
const DIFFERENT = 0.5

/** Written down, and nobody has said for how much. */
export const purchasesWithoutAmount = ({ purchaseCount, purchaseAmount }: Deductions): number =>
  purchaseCount >= 1 && purchaseAmount <= 0 ? purchaseCount : 0

/**
 * What a shop's sheets of some days come to, in rupees. Without a summary nobody knows what was spent, and so neither
 * what should be in hand.
 */
export function dayFigures(sheets: Sheets, summary: Deductions | undefined) {
  const counted = sheets.filter(isCounted)
  const pending = sheets.filter(({ status }) => status === 'pending')
  const sale = saleOf(counted)
  const cash = sumOf(counted, ({ totalCash }) => totalCash)
  const upi = sumOf(counted, ({ totalUpi }) => totalUpi)
  const card = sumOf(counted, ({ totalCard }) => totalCard)
  const expected = summary && sumRupees([sale, -summary.purchaseAmount, -summary.expenseAmount])
  const difference = expected === undefined ? undefined : sumRupees([cash, upi, card, -expected])
  return {
    count: counted.length,
    sale,
    cash,
    upi,
    card,
    expected,
    difference,
    isEqual: difference !== undefined && Math.abs(difference) < DIFFERENT,
    pending: { count: pending.length, amount: sumOf(pending, ({ totalSales }) => totalSales) },
    sizes: counted.every(hasAllItems) ? sizesOf(counted) : undefined,
  }
}
export type DayFigures = ReturnType<typeof dayFigures>

/** Highest amount first. */
function sizesOf(counted: Sheets): readonly (readonly [size: string, amount: number])[] {
  const items = Map.groupBy(
    counted.flatMap((sheet) => sheet.items),
    ({ categoryName, size }) => sizeBucket(categoryName, size),
  )
  return [...items]
    .map(([size, some]) => [size, sumOf(some, ({ totalAmount }) => totalAmount)] as const)
    .sort(([, a], [, b]) => b - a)
}

/** By how many percent more than the day before; nothing when that had no sale. */
export const changeSince = (before: number | undefined, sale: number): number | undefined =>
  before ? ((sale - before) / before) * 100 : undefined

/** The days of the last week of which the shop has written nothing down, the newest first. */
export function missingDays(sheets: Sheets, today: IsoDay, shopSince: IsoDay | undefined): readonly IsoDay[] {
  const written = new Set(sheets.filter(isInBooks).map(({ recordDate }) => recordDate))
  return Array.from({ length: WEEK }, (_, at) => addDays(today, -1 - at)).filter(
    (day) => !written.has(day) && !(shopSince && day < shopSince),
  )
}
const WEEK = 7

/** The days that the strip shows around the chosen one. */
export function stripRange(day: IsoDay, today: IsoDay): DayRange {
  const last = addDays(day, 2) < today ? addDays(day, 2) : today
  return { from: addDays(last, -4), to: last }
}

export const lastWeek = (today: IsoDay): DayRange => ({ from: addDays(today, -WEEK), to: today })
