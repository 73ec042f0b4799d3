/*
 * Works out which product a row means by sending a photo of an older bill along with the shop, the
 * name and the size. Those three are checked first, so that nobody takes a photo which then
 * couldn't be used. Picking and uploading take time, so before the row is resolved the review is
 * asked whether it is still shown. The row changes only through review.resolve; every other
 * outcome leaves it as it was.
 */
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { disambigFromPastPurchase } from '#data/stock/smart-purchase/reviewCalls.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CameraIcon, GalleryIcon } from '#kit/icons.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { sizeOf } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'

/** Finds out which variety a row means, from an older bill of the same brand. */
export async function disambiguateRow(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(reviewTexts)
  const { shopId } = review
  if (!shopId) return SnackbarHelper.showWarning(t.pickShopFirst)
  const sizeMl = sizeOf(row)
  if (sizeMl < 1) return SnackbarHelper.showWarning(t.sizeUnknown)
  const name = (rowValues(row).resolvedDisplayName || row.brandName).trim()
  if (!name) return SnackbarHelper.showWarning(t.noBrandText)
  const from = await choose<'camera' | 'gallery'>({
    title: t.uploadPast,
    as: 'sheet',
    options: [
      { value: 'camera', label: t.photoOfPast, icon: <CameraIcon />, testId: 'past-camera' },
      { value: 'gallery', label: t.pickFromGallery, icon: <GalleryIcon />, testId: 'past-gallery' },
    ],
  })
  if (!from) return
  const photo = (await pickImage(app, { from, maxWidth: 4096, maxHeight: 4096, quality: 92 }))?.photo
  if (!photo || !review.isShown) return
  // A product that the row already has goes along as the only candidate; without one the list is
  // empty.
  const candidates = row.productId ? [row.productId] : []
  const past = { shopId, name, sizeMl, candidates, photo }
  try {
    const answer = await blockWith(<Ring size={24} />, disambigFromPastPurchase(app, past))
    if (!review.isShown) return
    const { data, statusCode } = answer
    // The order matters: resolve is called only when there is data, and a falsy result from it
    // ends in the same warning as an answer without any.
    if (!data || !review.resolve(row, data)) {
      // 422 gets words of its own, about the bill being unclear. Other answers are put into words
      // by failureText.
      const said = statusCode === 422 ? t.pastBillUnclear : failureText(bhasha, answer, t.pastUnclear)
      return SnackbarHelper.showWarning(said, 5000)
    }
    // With an empty brandResolved the name stands alone; otherwise the brand follows it in
    // brackets.
    const { productName, brandResolved } = data
    app.platform.haptics.medium()
    SnackbarHelper.showSuccess(t.resolvedTo(productName + (brandResolved && `  (${brandResolved})`)))
  } catch (error) {
    SnackbarHelper.showError(t.uploadFailed(thrownText(error)))
  }
}
