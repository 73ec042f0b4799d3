import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import styles from './report.module.css'
import { openReceipts } from './screens.ts'

export const ReceiptImages = ({ photos }: { photos: readonly string[] }) => (
  <section className={styles.card}>
    <h3 className={styles.title}>
      <GalleryIcon width={20} height={20} aria-hidden="true" />
      <span className={styles.words}>Receipt Images ({photos.length})</span>
      <Button label="View All" kind="text" look="older" onTap={() => openReceipts(photos, 'Receipts')} />
    </h3>
    <div className={styles.photos}>
      {photos.map((url, at) => (
        <Tap
          key={url}
          className={styles.photo}
          aria-label={`Receipt ${at + 1}`}
          testId={`ai-report-photo-${at}`}
          onTap={() => openReceipts(photos, `Receipt ${at + 1}`, at)}
        >
          <AuthNetworkImage url={url} width={80} height={100} fit="cover" decodeWidth={240} />
        </Tap>
      ))}
    </div>
  </section>
)
