import type { App } from '#core/App.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'

/** Leaves a row out of the purchase, once he has said so twice. */
export async function removeRowWithUndo(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { remove } = app.get(Bhasha).of(commonTexts)
  const isSure = await confirm({
    title: t.askRemove,
    text: t.askRemoveExplained,
    yes: remove,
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
  snack(t.itemRemoved, {
    look: 'older',
    // Long enough to think again. The row itself can be restored later, too.
    ms: 10_000,
    action: { label: t.undo, onTap: undo },
    testId: 'purchase-removed',
  })
}
