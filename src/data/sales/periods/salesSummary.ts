import type { ApiClient } from '#core/server/ApiClient.ts'
import { type AllSales, fetchAllDailySalesPages, type SalesWindowQuery } from '#data/sales/sales/dailySalesCalls.ts'
import { isInBooks, paidOn, unsaidOn } from '#data/sales/sales/dayTotals.ts'

/** How a shop was paid in some days, by its approved and pending sheets. */
export interface KhateSalesSummary {
  /** Some sheets could not be read: the sums are too small. */
  readonly adhoora: boolean
  /** Cash and UPI, in rupees. */
  readonly nakad: number
  readonly upi: number
  /** What makes up the sale with them: by card, on credit, and where nobody has said how it was paid. */
  readonly card: number
  readonly credit: number
  readonly unsaid: number
  /** How many sheets count, and how many there are. */
  readonly parche: number
  readonly rawCount: number
}

export function khateSalesSummary({ records, isWhole }: Pick<AllSales, 'records' | 'isWhole'>): KhateSalesSummary {
  const { cash, ...others } = paidOn(records)
  return {
    adhoora: !isWhole,
    nakad: cash,
    ...others,
    unsaid: unsaidOn(records),
    parche: records.filter(isInBooks).length,
    rawCount: records.length,
  }
}

/** undefined: it can't be had. */
export async function readSalesSummary(server: ApiClient, shopId: string, window: SalesWindowQuery) {
  const all = await fetchAllDailySalesPages(server, shopId, window)
  return all && khateSalesSummary(all)
}
