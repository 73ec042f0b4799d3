/*
 * Asks which other row of the same product is to be counted with this one and has the review merge
 * the two. A row goes by its place, counted from 1, all the way through: as the option's value, in
 * its label, for mergeInto and in the closing message. Quantity and cost stand below each label to
 * tell the rows apart.
 */
import type { App } from '#core/App.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { SwapIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'

/** Counts another row of the same product with this one. */
export async function mergeRows(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const place = await choose({
    title: t.askMerge,
    as: 'sheet',
    options: review.twinsOf(row).map((value) => {
      // Places start at 1 and the array at 0, so place 3 is rows[2].
      const other = review.rows[value - 1]!
      const cost = formatExactRupees(rowValues(other).costPerBottle)
      return {
        value,
        label: t.rowCalled(value, other.brandName),
        sub: `${readQuantity(t, other)} · ${t.costWithin(cost)}`,
        icon: <SwapIcon />,
        testId: `merge-${value}`,
      }
    }),
  })
  if (place === undefined || !review.isShown) return
  review.mergeInto(row, place)
  snack(t.merged(place), { look: 'older' })
}

/**
 * Gives the count as it was read, in its own unit: 3 cases stay 3 cases and aren't turned into
 * bottles. Any unit other than cases is worded as bottles.
 */
const readQuantity = (t: TextsOf<typeof reviewTexts>, { quantityRaw, quantityUnit }: SmartPurchaseItem): string =>
  quantityUnit === 'cases' ? t.casesRead(quantityRaw) : t.bottlesRead(quantityRaw)
