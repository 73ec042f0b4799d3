import { disambigFromPastPurchase } from '#classic/data/purchases/smart-purchase/reviewCalls.ts'
import { rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CameraIcon, GalleryIcon } from '#kit/icons.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { sizeOf } from '../rowChecks.ts'

const FAILED = 'Could not disambiguate this image.'

/** Finds out which variety a row means, from an older bill of the same brand. */
export async function disambiguateRow(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const { shopId } = review
  if (!shopId) return SnackbarHelper.showWarning('Pick a shop first')
  const sizeMl = sizeOf(row)
  if (sizeMl < 1) return SnackbarHelper.showWarning('Cannot resolve size for this row')
  const name = (rowValues(row).resolvedDisplayName || row.brandName).trim()
  if (!name) return SnackbarHelper.showWarning('Row has no brand text to disambiguate')
  const from = await choose<'camera' | 'gallery'>({
    title: 'Upload past purchase',
    as: 'sheet',
    options: [
      { value: 'camera', label: 'Take photo of past bill', icon: <CameraIcon />, testId: 'past-camera' },
      { value: 'gallery', label: 'Pick from gallery', icon: <GalleryIcon />, testId: 'past-gallery' },
    ],
  })
  if (!from) return
  const photo = (await pickImage(app, { from, maxWidth: 4096, maxHeight: 4096, quality: 92 }))?.photo
  if (!photo || !review.isShown) return
  const candidates = row.productId ? [row.productId] : []
  const past = { shopId, name, sizeMl, candidates, photo }
  try {
    const { data, message } = await blockWith(<Ring size={24} />, disambigFromPastPurchase(app, past))
    if (!review.isShown) return
    if (!data || !review.resolve(row, data)) {
      return SnackbarHelper.showWarning((!data && message) || FAILED, 5000)
    }
    const { productName, brandResolved } = data
    app.platform.haptics.medium()
    SnackbarHelper.showSuccess(`Resolved: ${productName}${brandResolved && `  (${brandResolved})`}`)
  } catch (error) {
    SnackbarHelper.showError(`Upload failed: ${thrownText(error)}`)
  }
}
