import { runInAction } from 'mobx'
import { toPaise } from '#core/money/rupees.ts'
import type { SmartPurchaseItem } from './SmartPurchaseItem.ts'
import type { SmartPurchaseResult } from './SmartPurchaseResult.ts'

const RUPEE = 100

/** As the bill says, in paise; 0 when nothing of it was read. */
const worthOf = ({ amount, quantityBottles = 0, ratePerBottle }: SmartPurchaseItem): number =>
  toPaise(amount > 0 ? amount : quantityBottles * ratePerBottle)

/**
 * Notes which rows came free: the others make up the bill's subtotal. Some suppliers print a rate for such a row, and no
 * amount. Else it would be owed at that, or at what the shop has paid last, as rows are whose price couldn't be read.
 */
export function noteFreeRows({ items, subTotal }: Pick<SmartPurchaseResult, 'items' | 'subTotal'>): void {
  const isSubtotal = (rows: readonly SmartPurchaseItem[]) =>
    Math.abs(toPaise(subTotal) - rows.reduce((sum, row) => sum + worthOf(row), 0)) <= RUPEE
  const withAmount = items.filter(({ amount }) => amount > 0)
  const priced = items.filter((row) => worthOf(row) > 0 || row.ratePerCase > 0)
  const paid = [withAmount, priced].find(isSubtotal)
  if (subTotal <= 0 || !paid) return
  runInAction(() => {
    for (const row of items) if (!paid.includes(row)) row.userCostPrice = 0
  })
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
  const subtotal = subTotal > 0 ? subTotal : items.reduce((sum, row) => sum + worthOf(row), 0) / 100
  return { subtotal, total: totalAmount }
}
