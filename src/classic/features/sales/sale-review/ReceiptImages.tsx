/*
 * Shows the photos of a sale's pages as small pictures in a card. A tap on one opens the receipts
 * at that page, while the button in the heading opens them without naming one.
 */
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './report.module.css'
import { openReceipts } from './screens.ts'
import { saleReviewTexts } from './texts/index.ts'

/** The photographed pages, each as a tap that opens them. */
export function ReceiptImages({ photos }: { photos: readonly string[] }) {
  const app = useApp()
  const t = useTexts(saleReviewTexts)
  // Positions count from 0 for the viewer and the test id, but from 1 in the label: the first
  // photo is 0 and is called number 1. The address is the React key, so each photo should occur
  // once.
  return (
    <section className={styles.card}>
      <h3 className={styles.title}>
        <GalleryIcon width={20} />
        <span className={styles.words}>{t.photosOfSheet(photos.length)}</span>
        <CustomButton label={t.viewAll} kind="text" onTap={() => openReceipts(app, photos, t.receipts)} />
      </h3>
      <div className={styles.photos}>
        {photos.map((url, at) => (
          <Tap
            key={url}
            className={styles.photo}
            aria-label={t.receiptNumber(at + 1)}
            testId={`ai-report-photo-${at}`}
            onTap={() => openReceipts(app, photos, t.receiptNumber(at + 1), at)}
          >
            <AuthNetworkImage url={url} width={80} height={100} fit="cover" decodeWidth={240} />
          </Tap>
        ))}
      </div>
    </section>
  )
}
