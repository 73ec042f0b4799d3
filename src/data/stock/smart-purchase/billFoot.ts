import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { ReadPurchaseRow } from './SmartPurchaseItem.ts'
import type { SmartPurchaseResult } from './SmartPurchaseResult.ts'

const RUPEE = 100

/** Suppliers round each row, or only their sum. */
export const isAsPrinted = (printed: number, sum: number): boolean => Math.abs(toPaise(printed) - toPaise(sum)) <= RUPEE

/** Rows that were taken over from the gate pass are numbered from here on. The bill hasn't got them. */
export const FIRST_ADDED_NUMBER = 9000

/** As the bill says; 0 when nothing of it was read. */
const worthOf = ({ amount, quantityBottles = 0, ratePerBottle }: ReadPurchaseRow): number =>
  amount > 0 ? amount : quantityBottles * ratePerBottle

const sumOf = (rows: readonly ReadPurchaseRow[]): number => sumRupees(rows.map(worthOf))

const isOnBill = ({ rowNumber }: ReadPurchaseRow): boolean => rowNumber < FIRST_ADDED_NUMBER

/**
 * Which rows came free: the others make up the bill's subtotal. Some suppliers print a rate for such a row, and no amount.
 * Else it would be owed at that, or at what the shop has paid last, as rows are whose price couldn't be read.
 */
export function freeRows<Row extends ReadPurchaseRow>(
  all: readonly Row[],
  { subTotal, totalAmount, taxAmount }: Pick<SmartPurchaseResult, 'subTotal' | 'totalAmount' | 'taxAmount'>,
): readonly Row[] {
  const printed = subTotal > 0 ? subTotal : totalAmount - taxAmount
  if (printed <= 0) return []
  const rows = all.filter(isOnBill)
  const withAmount = rows.filter(({ amount }) => amount > 0)
  const priced = rows.filter((row) => worthOf(row) > 0 || row.ratePerCase > 0)
  const paid = [withAmount, priced].find((some) => isAsPrinted(printed, sumOf(some)))
  return paid ? rows.filter((row) => !paid.includes(row)) : []
}

/** What stands at the foot of a bill, in rupees. What the total has beyond subtotal and tax is freight, or a discount. */
export interface BillFoot {
  readonly subtotal: number
  /** 0 when none was read. */
  readonly tax: number
  readonly total: number
}

/** Some readers take the usual 2 % for a part of the total alone. */
export const hasTax = ({ subtotal, tax, total }: BillFoot): boolean =>
  tax > 0 || (toPaise(total) - toPaise(subtotal) > RUPEE && isAsPrinted(total, subtotal * 1.02))

/** undefined when its total wasn't read. */
export function footOf({
  items,
  subTotal,
  taxAmount: tax,
  totalAmount: total,
}: SmartPurchaseResult): BillFoot | undefined {
  if (total <= 0) return undefined
  return { subtotal: subTotal > 0 ? subTotal : sumOf(items.filter(isOnBill)), tax, total }
}
