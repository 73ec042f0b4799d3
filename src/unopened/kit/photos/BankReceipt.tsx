/*
 * Shows a deposit slip cropped to a thumbnail, at most 200 pixels or 60% of the window high, and
 * opens the whole photo on a tap.
 */
import { receiptPhotoPath } from '#core/photos/photoUrl.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { ReceiptImage } from '#kit/photos/ReceiptImage.tsx'
import styles from '#kit/photos/thumbs.module.css'

/** The photo of a deposit's slip. A tap shows all of it. */
export function BankReceipt({ url, testId }: { url: string; testId: string }) {
  // Without a path there is no onTap, and that is why path! in show holds.
  const path = receiptPhotoPath(url)
  const show = () => openPhotos({ ...photoKinds.record, photos: [path!], title: 'Bank Receipt' })
  return (
    <Tap className={styles.receipt} aria-label="Bank Receipt" testId={testId} onTap={path ? show : undefined}>
      <ReceiptImage url={url} height={Math.min(200, window.innerHeight * 0.6)} fit="cover" decodeWidth={800} />
    </Tap>
  )
}
