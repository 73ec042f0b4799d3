import { formatRupees } from '#core/money/rupees.ts'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'

/** "999", "1,23,456": small amounts are rounded, larger ones cut. */
export const dayAmount = (rupees: number): string =>
  rupees < 1000
    ? formatRupees(rupees, { paise: 'rounded', grouped: false, sign: '' })
    : formatRupees(rupees, { paise: 'cut', sign: '' })

/** What was entered for the closing of a day; undefined: nothing was. */
interface Entered {
  readonly expenseTotal: number | undefined
  readonly upiTotal: number | undefined
}

type Sold = Pick<DashboardSummary, 'totalRevenue' | 'upiAmount' | 'expenseAmount'>

/** Where the day's sale went. What was entered counts before what the server has added up, also when it is 0. */
export function reconciliation({ totalRevenue, upiAmount, expenseAmount }: Sold, { expenseTotal, upiTotal }: Entered) {
  const expenses = expenseTotal ?? expenseAmount
  const upi = upiTotal ?? upiAmount
  return { expenses, upi, cash: Math.max(0, totalRevenue - upi - expenses) }
}

const MOST_PILLS = 100

interface CoveragePill {
  readonly label: string
  readonly isCovered: boolean
}

type Stocked = Pick<
  DashboardSummary,
  'stockedSizeBuckets' | 'coveredSizeBuckets' | 'totalStockedProducts' | 'uniqueProductsSold'
>

/** The sizes on the shelves, and whether something of each was sold. Without their names, a blank pill per product. */
export function coveragePills(summary: Stocked): readonly CoveragePill[] {
  const { stockedSizeBuckets: sizes, coveredSizeBuckets, totalStockedProducts: all, uniqueProductsSold: sold } = summary
  if (sizes.length > 0) return sizes.map((label) => ({ label, isCovered: coveredSizeBuckets.includes(label) }))
  // Thousands would be thinner than a dot of the screen.
  const count = Math.min(all, MOST_PILLS)
  const covered = Math.round((sold / all) * count)
  return Array.from({ length: count }, (_, at) => ({ label: '', isCovered: at < covered }))
}

/** "Good Night" until five in the morning. */
export const greetingForHour = (hour: number): string =>
  hour < 5 || hour > 20 ? 'Good Night' : hour < 12 ? 'Good Morning' : hour < 17 ? 'Good Afternoon' : 'Good Evening'

export const relativeDay = (daysAgo: number): string => {
  if (daysAgo < 0) return daysAgo === -1 ? 'Tomorrow' : `In ${-daysAgo} days`
  return ['Today', 'Yesterday'][daysAgo] ?? `${daysAgo} days ago`
}
