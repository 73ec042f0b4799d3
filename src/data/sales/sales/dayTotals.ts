import { asNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { isBeer, isBeerOrWine, isNonBeer } from '#data/stock/stock/isBeer.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'
import { isPaymentUnsaid } from './paymentOf.ts'

/** The groups in which a day's goods are told. */
export type VargLabel = 'बीयर' | 'अंग्रेज़ी' | 'देशी' | 'बाक़ी'

export interface DinKaVarg {
  readonly label: VargLabel
  readonly amount: number
  readonly qty: number
}

/** What was sold on a day, in rupees. */
export interface DinKaJod {
  readonly approved: number
  readonly pending: number
  /** Bottles; only the server knows them. */
  readonly totalQty?: number | undefined
  readonly byCategory: readonly DinKaVarg[]
}

export interface DinKaHisaab {
  readonly day: IsoDay
  /** Newest first. */
  readonly records: readonly DailySalesRecord[]
  readonly totals: DinKaJod
}

/** Whether its money and bottles count, or are about to. A status that this app doesn't know adds nothing. */
export const isInBooks = ({ status }: Pick<DailySalesRecord, 'status'>): boolean =>
  status === 'approved' || status === 'pending'

type SheetSum = 'totalSales' | 'totalCash' | 'totalCard' | 'totalUpi' | 'totalCredit' | 'totalExpense'

/** In rupees. Rejected sheets and drafts count nowhere. */
export const sumInBooks = (records: readonly DailySalesRecord[], of: SheetSum): number =>
  sumRupees(records.filter(isInBooks).map((record) => record[of]))

export function sumOfRecords(records: readonly DailySalesRecord[]): DinKaJod {
  const soldOn = (wanted: string) =>
    sumRupees(records.filter(({ status }) => status === wanted).map(({ totalSales }) => totalSales))
  return { approved: soldOn('approved'), pending: soldOn('pending'), byCategory: [] }
}

/** From the server's own summary; nothing when it holds no amount. */
export function dayTotalFromSummary(answer: JsonObject | undefined): DinKaJod | undefined {
  const summary = isJsonObject(answer?.summary) ? answer.summary : answer
  const [approved, pending] = [asNumber(summary?.approved_amount), asNumber(summary?.pending_amount)]
  if (approved === undefined && pending === undefined) return undefined
  const bottles = asNumber(summary?.total_qty)
  return {
    approved: approved ?? 0,
    pending: pending ?? 0,
    totalQty: bottles === undefined ? undefined : Math.round(bottles),
    byCategory: grouped(summary?.by_category),
  }
}

function grouped(categories: unknown): DinKaVarg[] {
  const groups = new Map<VargLabel, DinKaVarg>()
  for (const category of Array.isArray(categories) ? categories.filter(isJsonObject) : []) {
    const amount = asNumber(category.amount) ?? 0
    const qty = Math.round(asNumber(category.qty) ?? 0)
    if (!amount && !qty) continue
    const label = groupOf(String(category.label ?? ''))
    const known = groups.get(label)
    groups.set(label, { label, amount: amount + (known?.amount ?? 0), qty: qty + (known?.qty ?? 0) })
  }
  return [...groups.values()]
}

function groupOf(category: string): VargLabel {
  if (isBeerOrWine(category)) return 'बीयर'
  const group = categoryGroup(category)
  return group === 'बीयर' || group === 'वाइन' ? 'बाक़ी' : group
}

export function categoryGroup(category: string): VargLabel | 'वाइन' {
  const label = category.trim().toLowerCase()
  if (isNonBeer(label)) return 'बाक़ी'
  if (isBeer(label)) return 'बीयर'
  if (/imfl|english|अंग्रेज़ी|अंग्रेजी/.test(label)) return 'अंग्रेज़ी'
  if (/country|desi|देशी/.test(label)) return 'देशी'
  return /wine|वाइन/.test(label) ? 'वाइन' : 'बाक़ी'
}

/** Cash, card, UPI and credit of what really stands in the books, or is about to. */
export function paidOn(records: readonly DailySalesRecord[]): SalePayment {
  return {
    cash: sumInBooks(records, 'totalCash'),
    card: sumInBooks(records, 'totalCard'),
    upi: sumInBooks(records, 'totalUpi'),
    credit: sumInBooks(records, 'totalCredit'),
  }
}

/** What was sold on sheets of which nobody has said how they were paid: beside it, no cash isn't ₹0 of it. */
export const unsaidOn = (records: readonly DailySalesRecord[]): number =>
  sumInBooks(records.filter(isPaymentUnsaid), 'totalSales')

/** How many kinds of goods stand on a sheet, and how many bottles; nothing when it doesn't say. */
export function goodsCount({ soldItems, bottles, items }: DailySalesRecord) {
  if (soldItems !== undefined && bottles !== undefined) return { lines: soldItems, bottles }
  const sold = items.filter(({ quantity }) => quantity > 0)
  return items.length ? { lines: sold.length, bottles: bottlesOf(sold) } : undefined
}
