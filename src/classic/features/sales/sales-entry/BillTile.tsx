/*
 * Draws the photos of the bill and leads the way to more of them. A tap on add asks for a source,
 * takePhotos turns that source into blobs, and state.addPhotos takes them in and answers how many
 * were added, which picks the message that follows. The tiles are drawn from state.photos, so they
 * follow that list as photos come and go or get their clarity score. While the entry is locked,
 * neither adding nor removing is offered, though a photo can still be viewed.
 */
import { observer } from 'mobx-react-lite'
import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { PaperPhotos } from '#classic/kit/photos/PaperPhotos.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { AddPhotoIcon, CameraIcon, GalleryIcon, ScanIcon } from '#kit/icons.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { scanTrouble } from '#l10n/classic/scanTrouble.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'
import { saleEntryTexts } from './texts/index.ts'

type Source = 'camera' | 'gallery' | 'scan'

/** The photos of the bill: without one, no sale is sent. */
export const BillTile = observer(function BillTile({ state }: { state: SaleEntryState }) {
  const app = useApp()
  const t = useTexts(saleEntryTexts)
  const { camera, gallery } = useTexts(photoTexts)
  const { photos, sale, locked } = state
  // Photos held on the phone and addresses the sale has already both count: 2 here and 1 there
  // read as 3 attached. Only those on the phone get a tile below, so the count can be higher than
  // the number of tiles.
  const count = photos.all.length + sale.imageUrls.length
  // Shown only while the count is 0. The plain invitation turns into the bold demand once
  // billMissed has risen above 0.
  const none = state.billMissed > 0 ? <b className={styles.missing}>{t.billNeeded}</b> : t.attachPhoto
  const add = async () => {
    const from = await choose<Source>({
      as: 'sheet',
      title: t.uploadBill,
      options: [
        { value: 'camera', label: camera, icon: <CameraIcon />, testId: 'bill-camera' },
        { value: 'gallery', label: gallery, sub: t.severalPhotos, icon: <GalleryIcon />, testId: 'bill-gallery' },
        { value: 'scan', label: t.scan, icon: <ScanIcon />, testId: 'bill-scan' },
      ],
    })
    // A sheet closed without a choice leaves nothing to take. That and a source that gave no photo
    // both end quietly in the next line.
    const taken = from ? await takePhotos(app, from) : []
    if (!from || taken.length === 0) return
    // The number added can be smaller than the number taken, so the message is built from this
    // answer and not from taken.length. With 0 added, the user hears that they are attached
    // already.
    const added = await state.addPhotos(taken)
    if (added === 0) SnackbarHelper.showInfo(t.attachedAlready)
    else SnackbarHelper.showSuccess(from === 'camera' ? t.photoTaken : t.photosAdded(added))
  }
  const view = (photo: Blob) => openTakenPhotos(app, [photo], { maxZoom: 4 })
  return (
    <PaperPhotos
      icon={<AddPhotoIcon width={24} color="var(--accent)" />}
      title={t.uploadBill}
      text={<span data-testid="bill-count">{count > 0 ? t.photosAttached(count) : none}</span>}
      testId="bill-add"
      onAdd={locked ? undefined : add}
    >
      {photos.all.map(({ path, photo }, at) => (
        <PhotoTile
          key={path}
          photo={photo}
          number={at + 1}
          place={photos.clarity.get(photo)?.quality === 'tooBlurry' ? t.blurry : `${at + 1}`}
          testId={`bill-photo-${at}`}
          removeTestId={`bill-remove-${at}`}
          onView={() => view(photo)}
          onRemove={locked ? undefined : () => state.removePhoto(photo)}
        />
      ))}
    </PaperPhotos>
  )
})

/**
 * Camera and scan may come back with gaps, which flatMap drops: a missing photo becomes an empty
 * list and so vanishes. The caller thus gets blobs only, and an empty list when nothing was taken.
 */
async function takePhotos(app: App, from: Source): Promise<readonly Blob[]> {
  if (from === 'camera') return [await pickImage(app, { from })].flatMap((one) => one?.photo ?? [])
  if (from === 'gallery') return choosePhotos(app, { many: true })
  const scan = await app.get(DocumentScannerService).galleryImport(scannerConfigs.receipt)
  const { images, cancelled, errorType } = scan
  // Giving up a scan is no error and stays silent. After a real error the images that did come are
  // still read below.
  if (errorType && !cancelled) SnackbarHelper.showError(scanTrouble(app.get(Bhasha).of(olderTexts), scan))
  // The files are read side by side, but the results keep the order of the scanned pages.
  const scanned = await Promise.all(images.map((path) => app.platform.files.read(path)))
  return scanned.flatMap((photo) => photo ?? [])
}
