/*
 * Asks for confirmation, deletes one product through ProductService and then drops it from the
 * review that is on screen. The dialog runs the deletion itself, so its answer decides whether the
 * review changes.
 */
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import type { OrphanTenantProduct } from '#data/stock/stock-setup/SmartStockResult.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { areGone } from './areGone.ts'

/** Takes a product out of the firm's list. true once it is gone. */
export async function deleteOrphan(
  app: App,
  review: ReviewState,
  { productId, name }: OrphanTenantProduct,
): Promise<boolean> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const isDeleted = await askSure({
    title: t.askDelete,
    text: t.deleteExplained(name),
    yes: older.delete,
    danger: true,
    testId: 'hygiene-delete-yes',
    failed: t.deleteFailed,
    // The deletion goes in together with a check that asks areGone about the same single id.
    save: (saving) =>
      saving.save(
        () => app.get(ProductService).deleteProduct(productId),
        () => areGone(app, [productId]),
      ),
  })
  if (!isDeleted) return false
  // Only after a true answer: otherwise the review would lose a product that may still exist.
  review.loseProducts([productId])
  SnackbarHelper.showSuccess(t.deleted(name))
  return true
}
