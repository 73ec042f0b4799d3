import { toPaise } from '#core/money/rupees.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'

/** What a day's sale sheets say of the money, in paise. */
export interface DeclSheet {
  /** Sales without what was sold on credit. */
  readonly received: number
  readonly credit: number
  /** How many sheets count, and how many of them wait for approval. */
  readonly records: number
  readonly pending: number
}

const MOST_PAISE = 99_999_999_999

/** undefined when one sheet can't be right: the sum would be believed all the same. */
export function sheetFromSales(sales: readonly DailySalesRecord[] | undefined): DeclSheet | undefined {
  const counted = sales?.filter(isInBooks)
  const sums = counted?.map(({ totalSales, totalCredit }) => ({
    total: toPaise(totalSales),
    credit: toPaise(totalCredit),
  }))
  if (!counted || !sums?.every(({ total, credit }) => credit >= 0 && credit <= total && total <= MOST_PAISE)) {
    return undefined
  }
  return {
    received: sums.reduce((all, { total, credit }) => all + total - credit, 0),
    credit: sums.reduce((all, { credit }) => all + credit, 0),
    records: counted.length,
    pending: counted.filter(({ status }) => status === 'pending').length,
  }
}

/** undefined when the sheets could not be loaded. */
export const sheetOfDay = async (server: ApiClient, shopId: string, day: IsoDay): Promise<DeclSheet | undefined> =>
  sheetFromSales((await salesOfDay(server, shopId, day))?.records)
