import { rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { WarningIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { amountMismatch, caseMathMismatch, MATH_FAIL } from '../rowChecks.ts'
import { exactRupees } from '../rupees.ts'

/** What doesn't add up in a row, to be settled by a look at it. */
export async function reviewMath(review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const isSeen = await confirm({
    icon: <WarningIcon width={24} height={24} color="var(--amber-deep)" aria-hidden="true" />,
    title: "Quantity math doesn't add up",
    text: mathLines(row).join('\n\n'),
    no: 'Dismiss',
    yes: "I've reviewed",
    yesTestId: 'math-reviewed',
  })
  if (isSeen && review.isShown) review.confirm(row, MATH_FAIL)
}

export function mathLines(row: SmartPurchaseItem): readonly string[] {
  const { quantity, costPerBottle, amount, isCostAboveMrp } = rowValues(row)
  const { quantityRaw, bottlesPerCase, quantityBottles, masterMrp = 0 } = row
  const cost = exactRupees(costPerBottle)
  const lines = [
    amountMismatch(row) &&
      `qty ${quantity} × rate ${cost} = ${exactRupees(quantity * costPerBottle)}, but bill shows ${exactRupees(amount)}.`,
    caseMathMismatch(row) &&
      `cases ${quantityRaw} × bpc ${bottlesPerCase} = ${quantityRaw * bottlesPerCase} bottles, but extraction says ${quantityBottles}.`,
    isCostAboveMrp && `cost ${cost} > master MRP ${exactRupees(masterMrp)} — would force a negative-margin SKU.`,
  ].filter((line) => line !== false)
  return lines.length > 0 ? lines : ['Row math looks fine.']
}
