import type { App } from '#core/App.ts'
import type { BillPhoto } from '#data/stock/purchases/billPhotos.ts'
import { CameraIcon, GalleryIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { addPhotos, type PhotoSource } from './photosOfBill.ts'

/** From the camera or saved ones. Answers them behind those that are there; undefined: he has changed his mind. */
export async function askForPhotos(
  app: App,
  title: string,
  before: () => readonly BillPhoto[],
): Promise<readonly BillPhoto[] | undefined> {
  const { camera, gallery } = app.get(Bhasha).of(photoTexts)
  const options = [
    { value: 'camera', label: camera, icon: <CameraIcon />, testId: 'bill-camera' },
    { value: 'gallery', label: gallery, icon: <GalleryIcon />, testId: 'bill-gallery' },
  ] as const
  const from = await choose<PhotoSource>({ as: 'sheet', title, options })
  return from && addPhotos(app, from, before)
}
