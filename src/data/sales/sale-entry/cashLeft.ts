import { AppLogger } from '#core/logging/AppLogger.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { type ExpenseEntry, readSheetExpenses } from '#data/sales/sale-entry/SaleRequest.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'

/** What a sale has left in the drawer: what came otherwise, or went out of it, isn't there. */
export function drawerOf(record: DailySalesRecord) {
  const { totalSales, totalCard, totalUpi, totalCredit } = record
  const expenses = readExpenses(record)
  const spent = record.totalExpense || sumRupees(expenses.map(({ amount }) => amount))
  const notCash = sumRupees([totalCard, totalUpi, totalCredit])
  return { expenses, spent, notCash, cashLeft: sumRupees([totalSales, -notCash, -spent]) }
}

/** Their total may be known all the same. */
function readExpenses(record: DailySalesRecord): readonly ExpenseEntry[] {
  try {
    return readSheetExpenses(record)
  } catch (error) {
    AppLogger.error('The expenses of a sale can’t be read', error)
    return []
  }
}
