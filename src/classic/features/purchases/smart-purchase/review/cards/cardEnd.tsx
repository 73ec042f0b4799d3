import { Strip } from '#classic/kit/layout/Strip.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { isNewToShop, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import { InfoIcon, WarningIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { reviewMath } from '../edit/reviewMath.tsx'
import { OnboardingChip, RowFlags } from '../flags/RowFlags.tsx'
import { needsMathReview } from '../rowChecks.ts'
import type { reviewTexts } from '../texts/index.ts'
import type { RowProps } from './RowFrame.tsx'

/** What every card ends with, where there is any of it. The card calls it, and so observes the row for it, too. */
export function cardEnd(t: TextsOf<typeof reviewTexts>, { review, row }: RowProps) {
  const { isCostAboveMrp, costPerBottle } = rowValues(row)
  return (
    <>
      {needsMathReview(row) && (
        <Strip tone="warn" icon={<WarningIcon />} testId="row-math" onTap={() => reviewMath(t, review, row)}>
          {t.mathIsOff}
        </Strip>
      )}
      {/* It may be booked all the same. */}
      {isCostAboveMrp && (
        <Strip tone="warn" icon={<InfoIcon />}>
          {t.costAboveMrp(formatExactRupees(costPerBottle), formatExactRupees(row.masterMrp ?? 0))}
        </Strip>
      )}
      {(row.crossValFlags.length > 0 || row.needsImage) && <RowFlags review={review} row={row} />}
      {isNewToShop(row) && <OnboardingChip review={review} row={row} />}
    </>
  )
}
