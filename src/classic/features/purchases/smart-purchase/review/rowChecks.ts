import { toPaise } from '#core/money/rupees.ts'
import { billOrGatePassName, isNotFound, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { brandOnBill, sizeMl } from '#data/stock/stock/bottleSize.ts'

/** Stands among a row's confirmed warnings once somebody has looked at its sums. */
export const MATH_FAIL = 'math_fail'

const bare = (name: string) => name.toLowerCase().replace(/[\s-]+/g, '')

/** The bill's name and that of the product found for it have nothing in common. */
export function brandNameDiverges({ brandName, matchedBrandName }: SmartPurchaseItem): boolean {
  if (matchedBrandName === undefined) return false
  const [read, matched] = [bare(brandName), bare(matchedBrandName)]
  return !read.includes(matched) && !matched.includes(read)
}

/** As the bill says it, until somebody has typed a quantity. */
export function caseMathMismatch(row: SmartPurchaseItem): boolean {
  const { quantityRaw, bottlesPerCase, quantityBottles = 0 } = row
  const isCounted = row.userQuantity === undefined && row.quantityUnit === 'cases'
  if (!isCounted || quantityRaw < 1 || bottlesPerCase < 1 || quantityBottles < 1) return false
  return quantityBottles !== quantityRaw * bottlesPerCase
}

/** Bottles and cost don't come to the row's amount, within 1 % and a rupee. */
export function amountMismatch(row: SmartPurchaseItem): boolean {
  const { quantity = 0, amount, costPerBottle } = rowValues(row)
  if (quantity <= 0 || costPerBottle <= 0 || amount <= 0) return false
  // In paise: as rupees, exactly 1 % would come out a little above it.
  const sum = quantity * toPaise(costPerBottle)
  return Math.abs(sum - toPaise(amount)) * 100 > sum + 100 * 100
}

export const failsMath = (row: SmartPurchaseItem): boolean => amountMismatch(row) || caseMathMismatch(row)

export const needsMathReview = (row: SmartPurchaseItem): boolean =>
  !row.confirmedWarnings.has(MATH_FAIL) && failsMath(row)

/** The row's name where its size stands beside it. */
export const displayBrandText = (row: SmartPurchaseItem): string => brandOnBill(billOrGatePassName(row))

export interface ShownName {
  readonly text: string
  readonly boldStart?: number | undefined
  readonly boldLength?: number | undefined
}

/** Of the product as which the row is booked, or would be without the skip. The server's own name is only that of the one it has found. */
export function productName(row: SmartPurchaseItem): ShownName {
  if (row.matchedDisplayName && rowValues(row).chosenProductId === row.productId) {
    const { matchedDisplayNameBoldStart: boldStart, matchedDisplayNameBoldLength: boldLength } = row
    return { text: row.matchedDisplayName, boldStart, boldLength }
  }
  if (row.userAddedProductId !== undefined) return { text: row.userAddedBrandName ?? row.brandName }
  return { text: row.alternativeMatches[row.userSelectedIndex]?.brandName ?? row.matchedBrandName ?? row.brandName }
}

/** Bottles that didn't arrive whole. */
export const missingBottles = ({ userLeakageQty, userShortReceivedQty }: SmartPurchaseItem): number =>
  Math.max(0, userLeakageQty) + Math.max(0, userShortReceivedQty)

/** What comes on the shelf. */
export const netBottles = (row: SmartPurchaseItem): number =>
  Math.max(0, (rowValues(row).quantity ?? 0) - missingBottles(row))

/** They were read, and maybe corrected to none, or typed. A 0 for those that nobody could read says nothing. */
export const hasBottles = ({ userQuantity, quantityBottles }: SmartPurchaseItem): boolean =>
  quantityBottles !== undefined || Boolean(userQuantity)

/** 0 when nobody knows. */
export const sizeOf = (row: SmartPurchaseItem): number => (row.sizeMl >= 1 ? row.sizeMl : sizeMl(row.size))

/** An older bill could tell which variety is meant. */
export const wantsPastPurchase = ({ status, warnings }: SmartPurchaseItem): boolean =>
  status === 'not_found_suggest_create' ||
  warnings.some((warning) => /past_purchase|ambiguous_two_rows_with_stock/i.test(warning))

/** Only such rows have to be settled before a bill is booked. */
export const isUncertain = ({ status }: SmartPurchaseItem): boolean =>
  status === 'low_confidence' || status === 'ambiguous'

/** The user has picked, mapped or skipped it. */
export const isSettled = (row: SmartPurchaseItem): boolean => rowValues(row).isResolved

/** For counts and filters: settled, or found by the server. */
export const isDone = (row: SmartPurchaseItem): boolean => (!isUncertain(row) && !isNotFound(row)) || isSettled(row)

/** Of the rows that the server wasn't sure of. */
export const willBeAdded = (row: SmartPurchaseItem): boolean => isSettled(row) && !row.userSkipped
