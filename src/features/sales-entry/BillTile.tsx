/*
 * Shows the tile through which photos of the bill are attached to a sale, with a thumbnail and a
 * remove button for each new one. The state object owns the photos and takes every addition and
 * removal; the tile only asks for a source, collects the pictures and reports the outcome. While
 * the entry is locked, neither adding nor removing responds.
 */
import { observer } from 'mobx-react-lite'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, CameraIcon, CloseIcon, GalleryIcon } from '#kit/icons.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { SnackbarHelper } from '#kit/stack/SnackbarHelper.ts'
import { useApp } from '#l10n/useApp.ts'
import type { EntryState } from './EntryState.ts'
import styles from './salesEntry.module.css'

const SOURCES = [
  { value: 'camera', label: 'Camera', icon: <CameraIcon />, testId: 'bill-camera' },
  { value: 'gallery', label: 'Gallery', sub: 'Multiple', icon: <GalleryIcon />, testId: 'bill-gallery' },
] as const

const imageCount = (count: number) => `${count} image${count === 1 ? '' : 's'}`

/** The photos of the bill: without one, no sale is sent. */
export const BillTile = observer(function BillTile({ state }: { state: EntryState }) {
  const app = useApp()
  const { photos, sale, locked } = state
  // Counts new photos and those the sale already has as URLs: two new and one old read "3 images
  // attached". Only the new ones get a thumbnail below.
  const count = photos.all.length + sale.imageUrls.length
  const add = async () => {
    const from = await choose({ as: 'sheet', title: 'Upload Sales Bill', options: SOURCES })
    if (!from) return
    // The camera gives one photo or none, and is wrapped in a list so that both sources go on
    // alike. A cancelled shot must become an empty list, not undefined, or the gallery would open
    // next.
    const taken = from === 'camera' ? [await pickImage(app, { from })].flatMap((one) => one?.photo ?? []) : undefined
    const chosen = taken ?? (await choosePhotos(app, { many: true }))
    if (chosen.length === 0) return
    // The state answers how many photos it took, which may be fewer than were chosen; at 0 the
    // user learns that they were attached already.
    const added = await state.addPhotos(chosen)
    if (added === 0) SnackbarHelper.showInfo('Images already attached')
    else SnackbarHelper.showSuccess(from === 'camera' ? 'Image captured' : `${imageCount(added)} added`)
  }
  return (
    <section className={styles.bill}>
      <Tap className={styles.add} testId="bill-add" onTap={locked ? undefined : add}>
        <AddPhotoIcon width={24} height={24} aria-hidden="true" />
        <span>
          <b>Upload Sales Bill</b>
          <small data-testid="bill-count">{count > 0 ? `${imageCount(count)} attached` : 'Attach Invoice Image'}</small>
        </span>
      </Tap>
      {photos.all.length > 0 && (
        <ul className={styles.photos}>
          {photos.all.map(({ path, photo }, at) => (
            <li key={path}>
              <PhotoThumb photo={photo} alt={photos.clarity.get(photo)?.message ?? ''} />
              {photos.clarity.get(photo)?.quality === 'tooBlurry' && <small>Blurry</small>}
              <IconButton
                label={`Remove photo ${at + 1}`}
                icon={<CloseIcon width={18} height={18} aria-hidden="true" />}
                testId={`bill-remove-${at}`}
                onTap={locked ? undefined : () => state.removePhoto(photo)}
              />
            </li>
          ))}
        </ul>
      )}
    </section>
  )
})
