import { toPaise } from '#core/money/rupees.ts'
import type { ReadPurchaseRow } from './SmartPurchaseItem.ts'
import type { SmartPurchaseResult } from './SmartPurchaseResult.ts'

const RUPEE = 100

/** Rows that were taken over from the gate pass are numbered from here on. The bill hasn't got them. */
export const FIRST_ADDED_NUMBER = 9000

/** As the bill says, in paise; 0 when nothing of it was read. */
const worthOf = ({ amount, quantityBottles = 0, ratePerBottle }: ReadPurchaseRow): number =>
  toPaise(amount > 0 ? amount : quantityBottles * ratePerBottle)

const sumOf = (rows: readonly ReadPurchaseRow[]) => rows.reduce((sum, row) => sum + worthOf(row), 0)

const isOnBill = ({ rowNumber }: ReadPurchaseRow): boolean => rowNumber < FIRST_ADDED_NUMBER

/**
 * Which rows came free: the others make up the bill's subtotal. Some suppliers print a rate for such a row, and no amount.
 * Else it would be owed at that, or at what the shop has paid last, as rows are whose price couldn't be read.
 */
export function freeRows<Row extends ReadPurchaseRow>(
  all: readonly Row[],
  { subTotal, totalAmount, taxAmount }: Pick<SmartPurchaseResult, 'subTotal' | 'totalAmount' | 'taxAmount'>,
): readonly Row[] {
  const printed = toPaise(subTotal > 0 ? subTotal : totalAmount - taxAmount)
  if (printed <= 0) return []
  const rows = all.filter(isOnBill)
  const withAmount = rows.filter(({ amount }) => amount > 0)
  const priced = rows.filter((row) => worthOf(row) > 0 || row.ratePerCase > 0)
  const paid = [withAmount, priced].find((some) => Math.abs(printed - sumOf(some)) <= RUPEE)
  return paid ? rows.filter((row) => !paid.includes(row)) : []
}

/** What stands at the foot of a bill, in rupees. */
export interface BillFoot {
  readonly subtotal: number
  readonly total: number
}

/** Else the difference is a round-off, or a discount. */
export const hasTax = ({ subtotal, total }: BillFoot): boolean => toPaise(total) - toPaise(subtotal) > RUPEE

/** undefined when its total wasn't read. */
export function footOf({ items, subTotal, totalAmount }: SmartPurchaseResult): BillFoot | undefined {
  if (totalAmount <= 0) return undefined
  return { subtotal: subTotal > 0 ? subTotal : sumOf(items.filter(isOnBill)) / 100, total: totalAmount }
}
