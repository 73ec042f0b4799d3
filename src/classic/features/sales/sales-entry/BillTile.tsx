import { observer } from 'mobx-react-lite'
import { DocumentScannerService } from '#classic/core/photos/DocumentScannerService.ts'
import { scannerConfigs } from '#classic/core/photos/scanner.ts'
import { countOf } from '#classic/core/text/countOf.ts'
import { PaperPhotos } from '#classic/kit/photos/PaperPhotos.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { AddPhotoIcon, CameraIcon, GalleryIcon, ScanIcon } from '#kit/icons.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { SaleEntryState } from './SaleEntryState.ts'

const SOURCES = [
  { value: 'camera', label: 'Camera', icon: <CameraIcon />, testId: 'bill-camera' },
  { value: 'gallery', label: 'Gallery', sub: 'Multiple', icon: <GalleryIcon />, testId: 'bill-gallery' },
  { value: 'scan', label: 'Scan', icon: <ScanIcon />, testId: 'bill-scan' },
] as const
type Source = (typeof SOURCES)[number]['value']

const ADDED: Readonly<Record<Source, (count: number) => string>> = {
  camera: () => 'Image captured',
  gallery: (count) => `${countOf(count, 'image')} added`,
  scan: (count) => `${count} image(s) added`,
}

/** The photos of the bill: without one, no sale is sent. */
export const BillTile = observer(function BillTile({ state }: { state: SaleEntryState }) {
  const app = useApp()
  const { photos, sale, locked } = state
  const count = photos.all.length + sale.imageUrls.length
  const add = async () => {
    const from = await choose<Source>({ as: 'sheet', title: 'Upload Sales Bill', options: SOURCES })
    const taken = from ? await takePhotos(app, from) : []
    if (!from || taken.length === 0) return
    const added = await state.addPhotos(taken)
    if (added === 0) SnackbarHelper.showInfo('Images already attached')
    else SnackbarHelper.showSuccess(ADDED[from](added))
  }
  const view = async (photo: Blob) => {
    const { address, release } = app.get(PhotoAddresses).take(photo)
    await openPhotos({ photos: [address], maxZoom: 4 })
    release()
  }
  return (
    <PaperPhotos
      icon={<AddPhotoIcon width={24} height={24} color="var(--accent)" aria-hidden="true" />}
      title="Upload Sales Bill"
      text={
        <span data-testid="bill-count">
          {count > 0 ? `${countOf(count, 'image')} attached` : 'Attach Invoice Image'}
        </span>
      }
      testId="bill-add"
      onAdd={locked ? undefined : add}
    >
      {photos.all.map(({ path, photo }, at) => (
        <PhotoTile
          key={path}
          photo={photo}
          number={at + 1}
          place={photos.clarity.get(photo)?.quality === 'tooBlurry' ? 'Blurry' : `${at + 1}`}
          testId={`bill-photo-${at}`}
          removeTestId={`bill-remove-${at}`}
          onView={() => view(photo)}
          onRemove={locked ? undefined : () => state.removePhoto(photo)}
        />
      ))}
    </PaperPhotos>
  )
})

async function takePhotos(app: App, from: Source): Promise<readonly Blob[]> {
  if (from === 'camera') return [await pickImage(app, { from })].flatMap((one) => one?.photo ?? [])
  if (from === 'gallery') return choosePhotos(app, { many: true })
  const { images, cancelled, error } = await app.get(DocumentScannerService).galleryImport(scannerConfigs.receipt)
  if (error && !cancelled) SnackbarHelper.showError(error)
  const scanned = await Promise.all(images.map((path) => app.platform.files.read(path)))
  return scanned.flatMap((photo) => photo ?? [])
}
