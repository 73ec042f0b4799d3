import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { openSourceViewer } from '../openSourceViewer.ts'
import type { PurchaseReview } from './PurchaseReview.ts'
import { reviewTexts } from './texts/index.ts'

/** `at` counts the bill's pages first, then those of the gate pass. */
export const showPage = (review: PurchaseReview, at: number): Promise<void> => openSourceViewer(review.of, at)

/** The page of the bill on which the row stands. */
export function showSource(app: App, review: PurchaseReview, row: SmartPurchaseItem): void {
  const t = app.get(Bhasha).of(reviewTexts)
  if (review.of.bills.length === 0) SnackbarHelper.showInfo(t.noImage)
  else void openSourceViewer(review.of, review.pageOf(row), t.rowNamed(row.rowNumber, row.brandName))
}
