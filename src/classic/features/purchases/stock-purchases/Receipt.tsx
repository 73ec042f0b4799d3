import type { StockPurchase } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { istDate } from '#classic/kit/goods/purchaseWords.ts'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import { formatIstDateTime } from '#core/time/dateText.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon, ReceiptIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import styles from './purchases.module.css'

interface Props {
  purchase: StockPurchase
}

const view = (url: string) =>
  openPhotos({ photos: [url], ...photoKinds.receipt, maxZoom: 4, title: 'Purchase Receipt' })

/** On the card of a purchase that waits. */
export function ReceiptAttachment({ purchase: { receiptImageUrl: url, receiptNumber, receiptDate } }: Props) {
  return (
    <section className={styles.receipt}>
      <h4>
        <ReceiptIcon width={20} height={20} aria-hidden="true" />
        Receipt Attached
      </h4>
      <div className={styles.line}>
        {url && (
          <Tap className={styles.thumb} aria-label="Purchase Receipt" testId="purchase-receipt" onTap={() => view(url)}>
            <AuthNetworkImage
              url={url}
              width={60}
              height={60}
              decodeWidth={180}
              error={<BrokenPictureIcon width={28} height={28} aria-hidden="true" />}
            />
          </Tap>
        )}
        <div className={styles.words}>
          {receiptNumber && <b>{receiptNumber}</b>}
          {receiptDate && <span className={styles.soft}>{istDate(receiptDate)}</span>}
          {url && (
            <Tap className={styles.link} onTap={() => view(url)}>
              Tap image to view full size
            </Tap>
          )}
        </div>
      </div>
    </section>
  )
}

/** Among the details. */
export function ReceiptSection({ purchase }: Props) {
  const { receiptImageUrl: url, receiptNumber, receiptDate, receiptNotes } = purchase
  return (
    <div className={styles.receipt}>
      {url && (
        <TapToView testId="purchase-receipt-large" onTap={() => view(url)}>
          <AuthNetworkImage url={url} height={120} decodeWidth={800} error={<span>Failed to load</span>} />
        </TapToView>
      )}
      {receiptNumber && <KeyValue label="Invoice Number" value={receiptNumber} />}
      {receiptDate && <KeyValue label="Receipt Date" value={formatIstDateTime(receiptDate)} />}
      {receiptNotes && <p className={styles.framed}>{receiptNotes}</p>}
    </div>
  )
}
