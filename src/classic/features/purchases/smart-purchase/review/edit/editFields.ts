import { toPaise } from '#core/money/rupees.ts'
import { readTypedRupees, typedRupees } from '#core/money/typedAmount.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { rowValues, saidPrice } from '#data/stock/smart-purchase/rowValues.ts'
import type { RowDecisions, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { MATH_FAIL } from '../rowChecks.ts'
import type { reviewTexts } from '../texts/index.ts'

export const SHORTAGE_REASONS = ['depot_short', 'transit_leak', 'transit_broken', 'other'] as const

/**
 * What somebody has typed on the edit sheet. A field that he hasn't touched is missing here: it shows what the row comes to
 * with the others. Nothing of it reaches the row before it is saved.
 */
export interface TypedRow {
  readonly quantity?: string
  /** Of all bottles. Only the last price that was typed is here, this one or the next. */
  readonly amount?: string | undefined
  /** Of one bottle, as the duty is. */
  readonly cost?: string | undefined
  readonly duty?: string
  readonly received?: string
  readonly leakage?: string
  /** Without it, it follows from those that have come. */
  readonly short?: string | undefined
  readonly reason?: string | undefined
}

export const typeAmount = (typed: TypedRow, amount: string): TypedRow => ({ ...typed, amount, cost: undefined })
export const typeCost = (typed: TypedRow, cost: string): TypedRow => ({ ...typed, cost, amount: undefined })
export const typeReceived = (typed: TypedRow, received: string): TypedRow => ({ ...typed, received, short: undefined })

export const twoDecimals = (rupees: number): string => (toPaise(rupees) / 100).toFixed(2)

/** "10,5" is none. The row would keep its old figure, and nobody see it. */
export const isNoAmount = (text = ''): boolean => readTypedRupees(text) === undefined

/** What the row takes over: only what isn't so already, for the server learns from each correction. */
export function savedFields(typed: TypedRow, row: SmartPurchaseItem): Partial<RowDecisions> {
  const bottles = typedCount(typed.quantity ?? '') ?? rowValues(row).quantity
  const counted = bottles === rowValues(row).quantity ? row : { ...row, userQuantity: bottles }
  const duty = typedRupees(typed.duty ?? '')
  const userLeakageQty = typed.leakage === undefined ? row.userLeakageQty : (typedCount(typed.leakage) ?? 0)
  const userShortReceivedQty = shortOf(typed, row, bottles ?? 0)
  const said = {
    userQuantity: counted.userQuantity,
    ...priceOf(typed, counted),
    ...(duty !== undefined && duty !== rowValues(row).dutyPerBottle && { userDutyFee: duty }),
    userLeakageQty,
    userShortReceivedQty,
    userShortageReason: userLeakageQty + userShortReceivedQty > 0 ? reasonOf(typed, row) : undefined,
  }
  const changes = Object.entries(said).filter(([key, value]) => value !== row[key as keyof typeof said])
  if (changes.length === 0) return {}
  // The new numbers are judged afresh.
  const confirmedWarnings = new Set([...row.confirmedWarnings].filter((code) => code !== MATH_FAIL))
  return { ...Object.fromEntries(changes), confirmedWarnings }
}

function priceOf(typed: TypedRow, row: SmartPurchaseItem) {
  const { worth, costPerBottle, cameFree } = rowValues(row)
  const [amount, cost] = [typed.amount, typed.cost].map((text = '') => typedRupees(text))
  const isSo = (price: number, known: number) => price === known && (price > 0 || cameFree)
  if (amount !== undefined) return isSo(amount, worth) ? {} : saidPrice(row, { amount })
  if (cost !== undefined) return isSo(cost, costPerBottle) ? {} : saidPrice(row, { cost })
  // It may have been typed before anybody knew how many bottles there are.
  return row.userCostPrice ? saidPrice(row, { cost: row.userCostPrice }) : {}
}

/** Who counts what has come needn't reckon what is missing, also when the bill's bottles are put right afterwards. */
function shortOf({ received = '', short }: TypedRow, row: SmartPurchaseItem, bottles: number): number {
  if (short !== undefined) return typedCount(short) ?? 0
  const { userShortReceivedQty: before } = row
  const arrived = typedCount(received) ?? (before >= 1 ? (rowValues(row).quantity ?? 0) - before : undefined)
  return arrived === undefined ? before : Math.max(0, bottles - arrived)
}

const reasonOf = (typed: TypedRow, row: SmartPurchaseItem) =>
  'reason' in typed ? typed.reason : row.userShortageReason

/** What the sheet shows. */
export function fieldsOf(typed: TypedRow, row: SmartPurchaseItem) {
  const next = { ...row, ...savedFields(typed, row) }
  const { quantity, worth, costPerBottle, cameFree, dutyPerBottle } = rowValues(next)
  const { userLeakageQty: leakage, userShortReceivedQty: short } = next
  const count = (bottles: number) => (bottles >= 1 ? String(bottles) : '')
  // An empty field says that nobody knows the price.
  const price = (rupees: number) => (rupees > 0 || cameFree ? twoDecimals(rupees) : '')
  return {
    quantity: typed.quantity ?? String(quantity ?? ''),
    amount: typed.amount ?? price(worth),
    cost: typed.cost ?? price(costPerBottle),
    duty: typed.duty ?? (dutyPerBottle > 0 ? twoDecimals(dutyPerBottle) : ''),
    received: typed.received ?? (short >= 1 ? String((quantity ?? 0) - short) : ''),
    leakage: typed.leakage ?? count(leakage),
    short: typed.short ?? count(short),
    reason: reasonOf(typed, row),
  }
}

/** "" when nothing is missing. */
export function stockLine(t: TextsOf<typeof reviewTexts>, typed: TypedRow, row: SmartPurchaseItem): string {
  const next = { ...row, ...savedFields(typed, row) }
  const [{ quantity: billed = 0 }, missing] = [rowValues(next), next.userLeakageQty + next.userShortReceivedQty]
  return missing === 0 ? '' : t.willAddToStock(t.bottles(Math.max(billed - missing, 0)), billed, missing)
}
