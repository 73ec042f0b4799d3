/*
 * Asks for a photo of a product's label, sends it to be verified and, if that succeeds, tells the
 * review. Product and shop are checked before the photo is asked for, since the call needs both.
 * The boolean tells the caller whether this photo was accepted.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { type LabelFace, verifyProduct } from '#data/stock/products/verifyProduct.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { productName } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'

/** The product of a row as one asks for its photo. */
export const photoOf = (row: SmartPurchaseItem) => ({
  productId: rowValues(row).resolvedProductId || row.productId || '',
  name: productName(row).text,
})

/**
 * productId may be empty, as photoOf gives it for a row without a product; attachProductPhoto then
 * shows an error and stops. Without a face the front is meant.
 */
interface LabelOf {
  readonly productId: string
  readonly name: string
  readonly face?: LabelFace
}

/** Gives a product the photo of its label. false when it has none afterwards; he knows why. */
export async function attachProductPhoto(
  app: App,
  review: PurchaseReview,
  { productId, name, face = 'front' }: LabelOf,
): Promise<boolean> {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(reviewTexts)
  if (!productId) {
    SnackbarHelper.showError(t.noProductFor(name))
    return false
  }
  if (!review.shopId) {
    SnackbarHelper.showError(bhasha.of(olderTexts).noShopSelected)
    return false
  }
  const photo = await pickLabelPhoto(app, face)
  if (!photo || !review.isShown) return false
  const answer = await verifyProduct(app, { productId, shopId: review.shopId, face, photo, name })
  const { success } = answer
  // The upload is over by now, so its result is returned even when the review has been left; only
  // the message and the mark are skipped.
  if (!review.isShown) return success
  if (success) {
    // Goes by the product, not by a row, because the photo belongs to the product.
    review.attachPhoto(productId)
    SnackbarHelper.showSuccess(face === 'back' ? t.backAdded(name) : t.frontAdded(name))
  } else SnackbarHelper.showError(failureText(bhasha, answer, t.photoNotAttached(name)))
  return success
}
