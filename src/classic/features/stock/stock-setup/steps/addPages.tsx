/*
 * Fetches pages from the camera or the gallery and adds them to the stock setup, telling the user
 * how many found no room. The source is asked first, then the photos are gathered as files, and
 * only then does the state take them. The camera path goes through the document scanner and falls
 * back to the plain camera when no page comes out of it.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { CameraIcon, GalleryIcon } from '#kit/icons.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { StockSetupState } from '../StockSetupState.ts'

type Source = 'camera' | 'gallery'

/** Pages from the camera or from the phone's pictures, as many as there is room for. */
export async function addPages(app: App, state: StockSetupState): Promise<void> {
  const bhasha = app.get(Bhasha)
  const { camera, gallery, selectSource } = bhasha.of(photoTexts)
  const from = await choose<Source>({
    as: 'sheet',
    title: selectSource,
    options: [
      { value: 'camera', label: camera, icon: <CameraIcon />, testId: 'ai-stock-camera' },
      { value: 'gallery', label: gallery, icon: <GalleryIcon />, testId: 'ai-stock-gallery' },
    ],
  })
  // The sheet was closed without a choice, which is no error and needs no message.
  if (!from) return
  try {
    const photos = from === 'gallery' ? await choosePhotos(app, { many: true }) : await scan(app)
    // Picking can take long, and the user may have left the step by then, so photos that arrive
    // late are dropped.
    if (photos.length === 0 || !state.isShown) return
    app.platform.haptics.light()
    // What comes back is the number of photos that were not added, so 0 means all of them fitted.
    const left = await state.addPhotos(photos)
    const { photosNotAdded } = bhasha.of(olderTexts)
    const { notAddedToSet } = bhasha.of(stockTexts)
    // Read after the photos went in, so the message goes by the state as it is then. With an
    // upload it names the set that is full.
    const { upload, mostPages } = state
    if (left > 0) {
      SnackbarHelper.showInfo(
        upload ? notAddedToSet(left, setLabel(app, upload.set), mostPages) : photosNotAdded(left, mostPages),
      )
    }
  } catch (error) {
    AppLogger.error('[AiStockSetup] Pick error', error)
    SnackbarHelper.showError(bhasha.of(saleSheetTexts).photoDidNotOpenTryAgain)
  }
}

async function scan(app: App): Promise<File[]> {
  const files = app.get(PhotoFiles)
  const { images, rawImages, cancelled, errorType } = await app.get(DocumentScannerService).scan(scannerConfigs.receipt)
  // The raw images are not used here. They are deleted before the check for cancelling, so that a
  // cancelled scan leaves none of them behind either.
  for (const path of rawImages) await files.delete(path)
  if (cancelled) return []
  const pages: File[] = []
  for (const path of images) {
    // A page that can't be read is skipped: of three images with one unreadable, two pages go on.
    const photo = await app.platform.files.read(path)
    if (photo) pages.push(new File([photo], 'photo.jpg', { type: photo.type || 'image/jpeg' }))
  }
  if (pages.length > 0) return pages
  // Reached when the scan was not cancelled and still gave no readable page. The user then gets
  // the plain camera instead of an empty result.
  AppLogger.error(`[AiStockSetup] Scanner failed: ${errorType}`)
  return choosePhotos(app, { camera: true })
}
