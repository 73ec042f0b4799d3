import { JsonFields } from '#core/json/JsonFields.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'

export interface StockEntry {
  readonly productId: string
  readonly productName: string
  /** In bottles. */
  readonly quantity: number
  /** In rupees. */
  readonly value: number
}

/** What a report says of the shop's bottles, by the state's own categories. */
export interface StockBreakdown {
  readonly countryLiquor: readonly StockEntry[]
  readonly imfl: readonly StockEntry[]
  readonly beer: readonly StockEntry[]
  readonly wine: readonly StockEntry[]
  readonly lowAlcohol: readonly StockEntry[]
}

/** What one shop had, got and sold on one day, as the state wants to know it. */
export interface ExciseDailyReport {
  readonly id: string
  readonly shopId: string
  readonly reportDate: IsoDay
  readonly openingStock: StockBreakdown
  readonly stockLifted: StockBreakdown
  readonly sales: StockBreakdown
  readonly returns: StockBreakdown
  readonly closingStock: StockBreakdown
  readonly uploadedToPortal: boolean
  readonly uploadAttempts: number
  readonly uploadTimestamp: Date | undefined
  readonly smsConfirmation: string | undefined
}

const readEntry = (e: JsonFields): StockEntry => ({
  productId: e.required('text', 'product_id'),
  productName: e.required('text', 'product_name'),
  quantity: e.required('integer', 'quantity'),
  value: e.required('number', 'value'),
})

const readBreakdown = (e: JsonFields): StockBreakdown => ({
  countryLiquor: e.list('country_liquor', readEntry),
  imfl: e.list('imfl', readEntry),
  beer: e.list('beer', readEntry),
  wine: e.list('wine', readEntry),
  lowAlcohol: e.list('low_alcohol', readEntry),
})

export function readDailyReport(e: JsonFields): ExciseDailyReport {
  // A missing one would read as an empty shop.
  const stock = (key: string) => readBreakdown(new JsonFields(e.value(key), key))
  e.required('text', 'license_id')
  e.required('number', 'consideration_fee_paid')
  e.text('portal_response')
  e.required('dateTime', 'report_date')
  return {
    id: e.required('text', 'id'),
    shopId: e.required('text', 'shop_id'),
    reportDate: dayOf(e.required('text', 'report_date'))!,
    openingStock: stock('opening_stock'),
    stockLifted: stock('stock_lifted'),
    sales: stock('sales'),
    returns: stock('returns'),
    closingStock: stock('closing_stock'),
    uploadedToPortal: e.flag('uploaded_to_portal') ?? false,
    uploadAttempts: e.integer('upload_attempts') ?? 0,
    uploadTimestamp: e.dateTime('upload_timestamp'),
    smsConfirmation: e.text('sms_confirmation'),
  }
}

/** Low-alcohol goods count here, though no row of their own shows them. */
export const allBottlesOf = (stock: StockBreakdown): number =>
  Object.values(stock).reduce((sum: number, entries: readonly StockEntry[]) => sum + bottlesOf(entries), 0)
