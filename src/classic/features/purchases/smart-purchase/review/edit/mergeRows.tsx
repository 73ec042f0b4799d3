import { rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { SwapIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { snack } from '#kit/stack/snack.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'

/** Counts another row of the same product with this one. */
export async function mergeRows(review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const place = await choose({
    title: 'Merge with which row?',
    as: 'sheet',
    options: review.twinsOf(row).map((value) => {
      const other = review.rows[value - 1]!
      const cost = formatWholeRupees(rowValues(other).costPerBottle)
      return {
        value,
        label: `Row ${value}: ${other.brandName}`,
        sub: `${other.quantityRaw} ${other.quantityUnit} · cost ${cost}/btl`,
        icon: <SwapIcon aria-hidden="true" />,
        testId: `merge-${value}`,
      }
    }),
  })
  if (place === undefined || !review.isShown) return
  review.mergeInto(row, place)
  snack(`Merged row ${place} into this row. Quantities summed.`, { look: 'older' })
}
