import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import type { App } from '#core/App.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { snack } from '#kit/stack/snack.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'

/** Leaves a row out of the purchase, once he has said so twice. */
export async function removeRowWithUndo(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const isSure = await confirm({
    title: 'Remove this item?',
    text: `It won't be added to this purchase. You can restore it here, or re-add it later with "Add Missing Item".`,
    no: 'Cancel',
    yes: 'Remove',
    danger: true,
    yesTestId: 'purchase-remove',
  })
  if (!isSure || !review.isShown) return
  review.skip(row)
  const undo = () => {
    if (!review.isShown) return
    review.restore(row)
    app.platform.haptics.light()
  }
  snack('Item removed', {
    look: 'older',
    // Long enough to think again. The row itself can be restored later, too.
    ms: 10_000,
    action: { label: 'Undo', onTap: undo },
    testId: 'purchase-removed',
  })
}
