import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { openSourceViewer } from '../openSourceViewer.ts'
import type { PurchaseReview } from './PurchaseReview.ts'

/** `at` counts the bill's pages first, then those of the gate pass. */
export const showPage = (review: PurchaseReview, at: number): Promise<void> => openSourceViewer(review.of, at)

/** The page of the bill on which the row stands. */
export function showSource(review: PurchaseReview, row: SmartPurchaseItem): void {
  if (review.of.bills.length === 0) SnackbarHelper.showInfo('No source image available')
  else void openSourceViewer(review.of, review.pageOf(row), `Row ${row.rowNumber} · ${row.brandName}`)
}
