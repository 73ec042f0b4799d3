import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { BillPhoto } from '#data/stock/purchases/billPhotos.ts'
import { pdfScreen } from '#features/papers/pdf/screens.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { photoKinds } from '#kit/photos/openPhotos.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { ByHandInput } from './screens.ts'
import { countTexts } from './texts/index.ts'

/** So many can be added; a bill that was read may bring more. */
export const MOST_BILL_PHOTOS = 5

/** The pages that were read, each with its address. What has none goes up with the purchase. */
export function photosOfBill({
  bills = [],
  gatePasses = [],
  imageUrls = [],
}: Partial<ByHandInput>): readonly BillPhoto[] {
  const pages = [...bills, ...gatePasses]
  // Otherwise nobody can tell which is whose.
  const areTold = imageUrls.length === pages.length || imageUrls.length === bills.length
  return pages.map(({ file: photo }, at) => ({ photo, address: (areTold && imageUrls[at]) || undefined }))
}

export type PhotoSource = 'camera' | 'gallery'

/** Those that are there once they are taken, and as many new ones as may be added. */
export async function addPhotos(app: App, from: PhotoSource, photos: () => readonly BillPhoto[]) {
  const taken =
    from === 'camera'
      ? [(await pickImage(app, { from, quality: 85 }))?.photo ?? []].flat()
      : await choosePhotos(app, { many: true })
  const before = photos()
  const room = Math.max(0, MOST_BILL_PHOTOS - before.length)
  const left = taken.length - room
  if (left > 0) SnackbarHelper.showInfo(app.get(Bhasha).of(olderTexts).photosNotAdded(left, MOST_BILL_PHOTOS))
  return [...before, ...taken.slice(0, room).map((photo): BillPhoto => ({ photo }))]
}

export async function viewPhoto(app: App, { photo }: BillPhoto): Promise<void> {
  const title = app.get(Bhasha).of(countTexts).billPreview
  if (photo.type === 'application/pdf') {
    return open(pdfScreen, { file: new File([photo], 'bill.pdf', { type: photo.type }), title })
  }
  return openTakenPhotos(app, [photo], { ...photoKinds.receiptPreview, title })
}
