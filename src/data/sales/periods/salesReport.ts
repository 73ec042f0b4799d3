import { sumRupees } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks, paidOn, sumInBooks, unsaidOn } from '#data/sales/sales/dayTotals.ts'
import { hasAllItems } from '#data/sales/sales/sheetRules.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { withSize } from '#data/stock/stock/bottleSize.ts'

export interface ProductSales {
  /** '' when its sheets don't name it. */
  readonly name: string
  readonly quantity: number
  /** In rupees. */
  readonly amount: number
}

/** What some sheets come to, in rupees. */
export interface SalesReport {
  readonly sales: number
  readonly transactions: number
  readonly average: number
  readonly cash: number
  readonly card: number
  readonly upi: number
  readonly credit: number
  /** Of which nobody has said how it was paid. */
  readonly unsaid: number
  /** undefined as long as a sheet doesn't name all its goods. */
  readonly itemsSold: number | undefined
}

export function reportOf(records: readonly DailySalesRecord[]): SalesReport {
  const sheets = records.filter(isInBooks)
  const sales = sumInBooks(records, 'totalSales')
  return {
    sales,
    transactions: sheets.length,
    average: sheets.length ? sales / sheets.length : 0,
    ...paidOn(records),
    unsaid: unsaidOn(records),
    itemsSold: sheets.every(hasAllItems) ? bottlesOf(sheets.flatMap(({ items }) => items)) : undefined,
  }
}

/** Highest amount first. undefined as long as a sheet doesn't name all its goods. */
export function productsOf(records: readonly DailySalesRecord[]): readonly ProductSales[] | undefined {
  const sheets = records.filter(isInBooks)
  if (!sheets.every(hasAllItems)) return undefined
  const products = Map.groupBy(
    sheets.flatMap(({ items }) => items),
    // Goods that nobody knows have no id, and aren't one product for that, nor are all sizes of a name.
    ({ productId, productName, size }) => productId || withSize(productName, size),
  )
  return [...products.values()]
    .map((lines) => ({
      name: lines[0]!.productName && withSize(lines[0]!.productName, lines[0]!.size),
      quantity: bottlesOf(lines),
      amount: sumRupees(lines.map(({ totalAmount }) => totalAmount)),
    }))
    .sort((a, b) => b.amount - a.amount)
}

export interface ShopSales {
  readonly id: string
  /** '' when its sheets don't name it. */
  readonly name: string
  readonly transactions: number
  readonly sales: number
}

/** Each shop of which there is a sheet, by name. */
export const shopsOf = (records: readonly DailySalesRecord[]): ShopSales[] =>
  [...Map.groupBy(records, ({ shopId }) => shopId)]
    .map(([id, sheets]) => ({
      id,
      name: sheets[0]!.shopName,
      transactions: sheets.filter(isInBooks).length,
      sales: sumInBooks(sheets, 'totalSales'),
    }))
    .sort((a, b) => a.name.localeCompare(b.name))

const MOST_DAYS = 30

/** The last days with a sale, in their order. */
export function trendOf(records: readonly DailySalesRecord[]): readonly (readonly [day: IsoDay, sales: number])[] {
  const days = Map.groupBy(records.filter(isInBooks), ({ recordDate }) => recordDate)
  return [...days]
    .map(([day, sheets]) => [day, sumInBooks(sheets, 'totalSales')] as const)
    .sort(([a], [b]) => a.localeCompare(b))
    .slice(-MOST_DAYS)
}

export interface PaymentMethodData {
  readonly way: 'cash' | 'card' | 'upi' | 'credit'
  readonly amount: number
  /** Of all that was paid, in whole thousandths; whatever was paid can be seen. */
  readonly share: number
  readonly percent: string
}

export function paymentsOf(report: SalesReport): PaymentMethodData[] {
  const paid = (['cash', 'card', 'upi', 'credit'] as const).filter((way) => report[way] > 0)
  const total = sumRupees(paid.map((way) => report[way]))
  return paid.map((way) => {
    const part = report[way] / total
    const share = Math.min(Math.max(Math.trunc(part * 1000), 1), 1000)
    return { way, amount: report[way], share, percent: `${(part * 100).toFixed(1)}%` }
  })
}
