/*
 * Small parts of a row's card: two warnings that appear only when their check on the row says so,
 * and the flags that close the card. The checks themselves live in `rowChecks` and `rowValues`;
 * here they only decide between a strip and nothing.
 */
import { observer } from 'mobx-react-lite'
import { rowValues } from '#data/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/smart-purchase/SmartPurchaseItem.ts'
import { InfoIcon, WarningIcon } from '#kit/icons.ts'
import { Strip } from '#kit/layout/Strip.tsx'
import { reviewMath } from '../edit/reviewMath.tsx'
import { OnboardingChip, RowFlags } from '../flags/RowFlags.tsx'
import { needsMathReview } from '../rowChecks.ts'
import { wholeRupees } from '../rupees.ts'
import type { RowProps } from './RowFrame.tsx'

export const MathWarning = observer(function MathWarning({ review, row }: RowProps) {
  // Tapping the strip hands the same review and row to `reviewMath`, so the strip goes by itself
  // once the row passes this check.
  if (!needsMathReview(row)) return null
  return (
    <Strip
      tone="warn"
      icon={<WarningIcon aria-hidden="true" />}
      testId="row-math"
      onTap={() => reviewMath(review, row)}
    >
      Math doesn't add up — tap to review
    </Strip>
  )
})

/** It may be booked all the same. */
export const MrpNotice = observer(function MrpNotice({ row }: { row: SmartPurchaseItem }) {
  // The comparison is made in `rowValues`, and the amounts below are only formatted for reading.
  const { isCostAboveMrp, costPerBottle } = rowValues(row)
  if (!isCostAboveMrp) return null
  // The type allows a row without an MRP, which would read as 0.
  const mrp = wholeRupees(row.masterMrp ?? 0)
  return (
    <Strip tone="warn" icon={<InfoIcon aria-hidden="true" />}>
      Cost {wholeRupees(costPerBottle)} &gt; MRP {mrp} — ok to submit, check if unexpected
    </Strip>
  )
})

/** What every card ends with, where there is any of it. */
export const CardEnd = (props: RowProps) => (
  <>
    <RowFlags {...props} />
    <OnboardingChip {...props} />
  </>
)
