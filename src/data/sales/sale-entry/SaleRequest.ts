import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'

/** Paid out of the till, under one heading. */
export interface ExpenseEntry {
  readonly headerId: string
  readonly headerName: string
  readonly amount: number
}

export interface DailySalesItemRequest {
  readonly productId: string
  readonly quantity: number
  readonly unitPrice: number
  readonly totalAmount: number
}

/** A day's sale as it is sent to the server. */
export interface DailySalesRecordRequest {
  readonly day: BookingDay
  readonly shopId: string
  readonly items: readonly DailySalesItemRequest[]
  readonly paid: SalePayment
  readonly expenses: readonly ExpenseEntry[]
  /** Their sum unless given: some sheets tell it without its entries. */
  readonly totalExpense?: number | undefined
  readonly notes: string
  readonly latitude?: number | undefined
  readonly longitude?: number | undefined
  readonly locationAccuracy?: string | undefined
  readonly imageUrls: readonly string[]
}

export const totalOfItems = (items: readonly Pick<DailySalesItemRequest, 'totalAmount'>[]): number =>
  sumRupees(items.map(({ totalAmount }) => totalAmount))

export function saleBody(sale: DailySalesRecordRequest): JsonObject {
  const { items, paid, expenses, imageUrls, latitude, longitude, locationAccuracy } = sale
  const total = totalOfItems(items)
  const shares = sharesInPaise(items, paid)
  const spent = sumRupees(expenses.map(({ amount }) => amount))
  return {
    record_date: localMidnight(sale.day),
    shop_id: sale.shopId,
    total_sales_amount: total,
    ...paidJson(paid, 'total_'),
    total_expense_amount: sale.totalExpense ?? spent,
    ...(expenses.length > 0 && { expenses: expenses.map(expenseJson) }),
    notes: sale.notes,
    items: items.map((item, at) => ({
      product_id: item.productId,
      quantity: item.quantity,
      // Of bottles that were sold for a round amount it may have more places. The amount alone says what was paid.
      unit_price: toPaise(item.unitPrice) / 100,
      total_amount: item.totalAmount,
      ...paidJson(shares[at]!),
    })),
    ...(latitude !== undefined && { latitude }),
    ...(longitude !== undefined && { longitude }),
    ...(locationAccuracy !== undefined && { location_accuracy: locationAccuracy }),
    ...(imageUrls.length > 0 && { image_urls: imageUrls }),
  }
}

const paidJson = ({ cash, card, upi, credit }: SalePayment, prefix = '') => ({
  [`${prefix}cash_amount`]: cash,
  [`${prefix}card_amount`]: card,
  [`${prefix}upi_amount`]: upi,
  [`${prefix}credit_amount`]: credit,
})

const eachWay = (amount: (way: keyof SalePayment) => number): SalePayment => ({
  cash: amount('cash'),
  card: amount('card'),
  upi: amount('upi'),
  credit: amount('credit'),
})

const shareOf = (paid: SalePayment, { totalAmount }: DailySalesItemRequest, total: number) =>
  eachWay((way) => (total ? paid[way] * (totalAmount / total) : 0))

/** Each line bears whole paise of every payment, and the last one the rest. */
function sharesInPaise(items: readonly DailySalesItemRequest[], paid: SalePayment): readonly SalePayment[] {
  const total = totalOfItems(items)
  const left: Record<keyof SalePayment, number> = { ...eachWay((way) => toPaise(paid[way])) }
  return items.map((item, at) => {
    const share = shareOf(paid, item, total)
    return eachWay((way) => {
      // Rounded up a hundred times, they would come to more than was paid.
      const paise = at === items.length - 1 ? left[way] : Math.min(left[way], toPaise(share[way]))
      left[way] -= paise
      return paise / 100
    })
  })
}

const expenseJson = ({ headerId, headerName, amount }: ExpenseEntry) => ({
  header_id: headerId,
  header_name: headerName,
  amount,
})

/** Throws when one of them can't be read: a correction without it would take it off the sheet. */
export const readSheetExpenses = ({ expensesJson }: DailySalesRecord): readonly ExpenseEntry[] =>
  new JsonFields({ expenses: expensesJson }).list('expenses', (expense) => ({
    headerId: expense.required('text', 'header_id'),
    headerName: expense.required('text', 'header_name'),
    amount: expense.required('number', 'amount'),
  }))

/**
 * After a correction, card, UPI and credit stay as they were, and cash takes the difference. If they are more than the
 * new total, UPI gives way first, then card, then credit.
 */
export function paidAfterCorrection(total: number, before: SalePayment): SalePayment {
  let left = toPaise(total)
  const upTo = (amount: number) => {
    const paise = Math.min(left, toPaise(amount))
    left -= paise
    return paise / 100
  }
  const credit = upTo(before.credit)
  const card = upTo(before.card)
  const upi = upTo(before.upi)
  return { cash: left / 100, card, upi, credit }
}
