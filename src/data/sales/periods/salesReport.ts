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
  const products = new Map<string, { name: string; quantity: number; amount: number }>()
  for (const { items } of sheets) {
    for (const { productId, productName, size, quantity, totalAmount } of items) {
      // Goods that nobody knows have no id, and aren't one product for that, nor are all sizes of a name.
      const key = productId || withSize(productName, size)
      let sold = products.get(key)
      if (!sold) {
        sold = { name: productName && withSize(productName, size), quantity: 0, amount: 0 }
        products.set(key, sold)
      }
      sold.quantity += quantity
      sold.amount += totalAmount
    }
  }
  return [...products.values()].sort((a, b) => b.amount - a.amount)
}

export interface ShopSales {
  readonly id: string
  /** '' when its sheets don't name it. */
  readonly name: string
  readonly transactions: number
  readonly sales: number
}

/** Each shop of which there is a sheet, by name. */
export function shopsOf(records: readonly DailySalesRecord[]): ShopSales[] {
  const shops = new Map<string, ShopSales>()
  for (const sheet of records) {
    const { name, transactions, sales } = shops.get(sheet.shopId) ?? {
      name: sheet.shopName,
      transactions: 0,
      sales: 0,
    }
    const [more, amount] = isInBooks(sheet) ? [1, sheet.totalSales] : [0, 0]
    shops.set(sheet.shopId, { id: sheet.shopId, name, transactions: transactions + more, sales: sales + amount })
  }
  return [...shops.values()].sort((a, b) => a.name.localeCompare(b.name))
}

const MOST_DAYS = 30

/** The last days with a sale, in their order. */
export function trendOf(records: readonly DailySalesRecord[]): readonly (readonly [day: IsoDay, sales: number])[] {
  const days = new Map<IsoDay, number>()
  for (const { recordDate, totalSales } of records.filter(isInBooks)) {
    days.set(recordDate, (days.get(recordDate) ?? 0) + totalSales)
  }
  return [...days].sort(([a], [b]) => a.localeCompare(b)).slice(-MOST_DAYS)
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
  const total = paid.reduce((all, way) => all + report[way], 0)
  return paid.map((way) => {
    const part = report[way] / total
    const share = Math.min(Math.max(Math.trunc(part * 1000), 1), 1000)
    return { way, amount: report[way], share, percent: `${(part * 100).toFixed(1)}%` }
  })
}
