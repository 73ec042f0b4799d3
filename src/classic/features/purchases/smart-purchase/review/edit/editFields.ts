import { toPaise } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { RowDecisions, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { MATH_FAIL } from '../rowChecks.ts'
import type { reviewTexts } from '../texts/index.ts'

export const SHORTAGE_REASONS = ['depot_short', 'transit_leak', 'transit_broken', 'other'] as const

/** The edit sheet's fields as they were typed. Nothing of it reaches the row before it is saved. */
interface EditFields {
  readonly quantity: string
  readonly amount: string
  /** The amount follows from the cost of one bottle. More bottles come to more, and each costs the same. */
  readonly isReckoned: boolean
  /** Of one bottle, as the duty is. */
  readonly cost: string
  readonly duty: string
  readonly received: string
  readonly leakage: string
  readonly short: string
  readonly reason: string | undefined
}

const twoDecimals = (rupees: number): string => (toPaise(rupees) / 100).toFixed(2)
const ifAny = (value: number): string => (value > 0 ? twoDecimals(value) : '')
const count = (bottles: number): string => (bottles >= 1 ? String(bottles) : '')

export function fieldsOf(row: SmartPurchaseItem): EditFields {
  const { quantity, worth, costPerBottle, dutyPerBottle } = rowValues(row)
  const { userLeakageQty, userShortReceivedQty } = row
  return {
    quantity: quantity === undefined ? '' : String(quantity),
    amount: ifAny(worth),
    isReckoned: hasNoAmount(row),
    cost: ifAny(costPerBottle),
    duty: ifAny(dutyPerBottle),
    received: userShortReceivedQty >= 1 ? String((quantity ?? 0) - userShortReceivedQty) : '',
    leakage: count(userLeakageQty),
    short: count(userShortReceivedQty),
    reason: row.userShortageReason,
  }
}

/** undefined for an empty field and for what is no amount. */
const numberIn = (text: string): number | undefined => (text.trim() === '' ? undefined : readTypedRupees(text))

/** "10,5" is none. The row would keep its old figure, and nobody see it. */
export const isNoAmount = (text: string): boolean => readTypedRupees(text) === undefined

const bottlesIn = (text: string): number => typedCount(text) ?? 0

const quantityOf = (fields: EditFields, row: SmartPurchaseItem): number =>
  typedCount(fields.quantity) ?? rowValues(row).quantity ?? 0

/** What is known for sure, the bill's amount, gives the cost; only without it the cost gives the amount. */
export function typeQuantity(fields: EditFields, quantity: string, row: SmartPurchaseItem): EditFields {
  // What has come was counted, and stays. Whoever has split what is missing has to do so again.
  const isReckoned = fields.short === typeReceived(fields, fields.received, row).short
  const next = isReckoned ? typeReceived({ ...fields, quantity }, fields.received, row) : { ...fields, quantity }
  const bottles = quantityOf(next, row)
  const [amount = 0, cost = 0] = [numberIn(fields.amount), numberIn(fields.cost)]
  if (bottles <= 0) return next
  if (amount > 0 && !fields.isReckoned) return { ...next, cost: twoDecimals(amount / bottles) }
  return cost > 0 ? { ...next, amount: twoDecimals(cost * bottles), isReckoned: true } : next
}

/** What the row itself has: an emptied field means that, and not what its last digit came to. */
const amountOf = (fields: EditFields, row: SmartPurchaseItem): number => {
  const { amount, costPerBottle } = rowValues(row)
  return amount > 0 ? amount : costPerBottle * quantityOf(fields, row)
}

const hasNoAmount = (row: SmartPurchaseItem): boolean => rowValues(row).amount <= 0

export function typeAmount(fields: EditFields, amount: string, row: SmartPurchaseItem): EditFields {
  const isEmptied = amount.trim() === ''
  const rupees = (isEmptied ? amountOf(fields, row) : numberIn(amount)) ?? 0
  const bottles = quantityOf(fields, row)
  const isReckoned = isEmptied && hasNoAmount(row)
  return { ...fields, amount, isReckoned, ...(rupees > 0 && bottles >= 1 && { cost: twoDecimals(rupees / bottles) }) }
}

export function typeCost(fields: EditFields, cost: string, row: SmartPurchaseItem): EditFields {
  if (cost.trim() === '') {
    return { ...fields, cost, amount: ifAny(amountOf(fields, row)), isReckoned: hasNoAmount(row) }
  }
  const [rupees = 0, bottles] = [numberIn(cost), quantityOf(fields, row)]
  const isKnown = rupees > 0 && bottles >= 1
  return { ...fields, cost, ...(isKnown && { amount: twoDecimals(rupees * bottles), isReckoned: true }) }
}

export const takeLastCost = (fields: EditFields, row: SmartPurchaseItem): EditFields =>
  typeCost(fields, twoDecimals(rowValues(row).lastCost ?? 0), row)

/** Who counts what has come needn't reckon what is missing. */
export function typeReceived(fields: EditFields, received: string, row: SmartPurchaseItem): EditFields {
  const arrived = typedCount(received)
  if (arrived === undefined) return { ...fields, received }
  return { ...fields, received, short: count(quantityOf(fields, row) - arrived) }
}

/** "" when nothing is missing. */
export function stockLine(t: TextsOf<typeof reviewTexts>, fields: EditFields, row: SmartPurchaseItem): string {
  const billed = quantityOf(fields, row)
  const missing = bottlesIn(fields.leakage) + bottlesIn(fields.short)
  if (missing === 0) return ''
  return t.willAddToStock(t.bottles(Math.max(billed - missing, 0)), billed, missing)
}

/** What the row takes over. An empty field leaves it as it was. */
export function savedFields(fields: EditFields, row: SmartPurchaseItem): Partial<RowDecisions> {
  // Who has only looked corrects nothing: the server learns prices from corrections.
  if (JSON.stringify(fields) === JSON.stringify(fieldsOf(row))) return {}
  const { quantity, cost, amount, isReckoned, duty, leakage, short, reason } = fields
  const [bottles, costPrice = 0] = [typedCount(quantity), numberIn(cost)]
  const [rupees = 0, dutyFee = -1] = [numberIn(amount), numberIn(duty)]
  const [userLeakageQty, userShortReceivedQty] = [bottlesIn(leakage), bottlesIn(short)]
  return {
    ...(bottles !== undefined && { userQuantity: bottles }),
    ...(costPrice > 0 && { userCostPrice: costPrice }),
    // Saved, what was only reckoned would look as if the bill said it.
    ...(rupees > 0 && !(isReckoned && hasNoAmount(row)) && { userAmount: rupees }),
    ...(dutyFee >= 0 && { userDutyFee: dutyFee }),
    userLeakageQty,
    userShortReceivedQty,
    userShortageReason: userLeakageQty + userShortReceivedQty > 0 ? reason : undefined,
    // The new numbers are judged afresh.
    confirmedWarnings: new Set([...row.confirmedWarnings].filter((code) => code !== MATH_FAIL)),
  }
}
