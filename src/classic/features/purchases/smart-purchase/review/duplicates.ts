import { toPaise } from '#core/money/rupees.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { RowDecisions, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'

/**
 * For each row whose product stands on others too: their places, from 1. One whose bottles weren't read has none: merged,
 * only its price would count. Nor has one whose price nobody knows: its bottles would come free.
 */
export function duplicateGroups(rows: readonly SmartPurchaseItem[]): ReadonlyMap<SmartPurchaseItem, readonly number[]> {
  const places = Map.groupBy(rows.keys(), (at) => {
    const { quantity = 0, worth, cameFree, resolvedProductId } = rowValues(rows[at]!)
    return (quantity > 0 && (worth > 0 || cameFree) && resolvedProductId) || undefined
  })
  places.delete(undefined)
  const groups = [...places.values()].filter((group) => group.length > 1)
  return new Map(
    groups.flatMap((group) =>
      group.map((at) => [rows[at]!, group.filter((other) => other !== at).map((one) => one + 1)]),
    ),
  )
}

/** What a row is once another one of the same product is counted with it: all bottles, for all that was asked for them. */
export function merged(row: SmartPurchaseItem, other: SmartPurchaseItem): Partial<RowDecisions> {
  const [own, theirs] = [row, other].map(rowValues) as [ReturnType<typeof rowValues>, ReturnType<typeof rowValues>]
  return {
    userQuantity: (own.quantity ?? 0) + (theirs.quantity ?? 0),
    userAmount: (toPaise(own.worth) + toPaise(theirs.worth)) / 100,
    // The price follows from the sums, unless all bottles came free.
    userCostPrice: own.cameFree && theirs.cameFree ? 0 : undefined,
    userLeakageQty: Math.max(0, row.userLeakageQty) + Math.max(0, other.userLeakageQty),
    userShortReceivedQty: Math.max(0, row.userShortReceivedQty) + Math.max(0, other.userShortReceivedQty),
    userShortageReason: row.userShortageReason ?? other.userShortageReason,
  }
}
