/*
 * Shows which sums of a row don't agree and notes that somebody has looked at them. Confirming
 * changes no figure; it only passes MATH_FAIL to the review. When an edit changes the row,
 * savedFields takes that code out again, so the new figures need a look of their own.
 */
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { WarningIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { TextsOf } from '#l10n/texts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { amountMismatch, caseMathMismatch, MATH_FAIL } from '../rowChecks.ts'
import { exactRupees } from '../rupees.ts'
import type { reviewTexts } from '../texts/index.ts'

type Texts = TextsOf<typeof reviewTexts>

/** What doesn't add up in a row, to be settled by a look at it. */
export async function reviewMath(t: Texts, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const isSeen = await confirm({
    icon: <WarningIcon width={24} color="var(--amber-deep)" />,
    title: t.mathIsOffTitle,
    text: mathLines(t, row).join('\n\n'),
    no: t.dismiss,
    yes: t.iHaveReviewed,
    yesTestId: 'math-reviewed',
  })
  if (isSeen && review.isShown) review.confirm(row, MATH_FAIL)
}

/**
 * One line for each check that fails. With 12 bottles at 400 and an amount of 5,000, the first
 * sets 4,800 against 5,000; with 2 cases of 12 and 20 bottles read, the second sets 24 against 20.
 */
function mathLines(t: Texts, row: SmartPurchaseItem): readonly string[] {
  const { quantity = 0, costPerBottle, amount, isCostAboveMrp } = rowValues(row)
  const { quantityRaw, bottlesPerCase, quantityBottles = 0, masterMrp = 0 } = row
  const cost = exactRupees(costPerBottle)
  // A check that finds nothing gives false, which the filter drops.
  const lines = [
    amountMismatch(row) && t.amountIsOff(quantity, cost, exactRupees(quantity * costPerBottle), exactRupees(amount)),
    caseMathMismatch(row) && t.casesAreOff(quantityRaw, bottlesPerCase, quantityRaw * bottlesPerCase, quantityBottles),
    isCostAboveMrp && t.costIsAboveMrp(cost, exactRupees(masterMrp)),
  ].filter((line) => line !== false)
  // Without this the dialog would have no text when no check fails.
  return lines.length > 0 ? lines : [t.mathIsFine]
}
