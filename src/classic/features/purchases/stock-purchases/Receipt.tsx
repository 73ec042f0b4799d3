/*
 * Shows the bill that belongs to a stock purchase, once as a small thumbnail for a card and once
 * as a larger picture among the details. Both take the first photo and the handler that opens the
 * viewer from one hook, so a tap in either place opens the same set of photos with the same
 * settings. The number, the date and the notes come straight from the purchase, and each is drawn
 * only where it is filled in.
 */
import { photosOf } from '#classic/kit/goods/purchaseWords.ts'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon, ReceiptIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './purchases.module.css'
import { approvalTexts } from './texts/index.ts'

interface Props {
  purchase: StockPurchase
}

/** The first page of the bill, and what shows them all. */
function usePhotos(purchase: StockPurchase) {
  // This text becomes the heading of the viewer, while the cards take their own words separately.
  const { purchaseReceipt: title } = useTexts(approvalTexts)
  const photos = photosOf(purchase)
  // Without photos, url is undefined; both callers then draw no picture and nothing to tap, so
  // view isn't reached with an empty list. maxZoom, title and dots stand after the spread and
  // therefore win over settings of the same name in photoKinds.receipt.
  return { url: photos[0], view: () => openPhotos({ photos, ...photoKinds.receipt, maxZoom: 4, title, dots: true }) }
}

/** On the card of a purchase that waits. */
export function ReceiptAttachment({ purchase }: Props) {
  const t = useTexts(approvalTexts)
  const { date } = useDates()
  const { url, view } = usePhotos(purchase)
  const { receiptNumber, receiptDate } = purchase
  // The thumbnail and the link beside it share one handler, and both hang on url, so they come and
  // go together. The picture is decoded at three times its drawn width, 180 for 60.
  return (
    <section className={styles.receipt}>
      <h4>
        <ReceiptIcon width={20} />
        {t.receiptAttached}
      </h4>
      <div className={styles.line}>
        {url && (
          <Tap className={styles.thumb} aria-label={t.purchaseReceipt} testId="purchase-receipt" onTap={view}>
            <AuthNetworkImage
              url={url}
              width={60}
              height={60}
              decodeWidth={180}
              error={<BrokenPictureIcon width={28} />}
            />
          </Tap>
        )}
        <div className={styles.words}>
          {receiptNumber && <b>{receiptNumber}</b>}
          {receiptDate && <span className={shared.soft13}>{date(receiptDate, 'dd MMM yyyy', 'india')}</span>}
          {url && (
            <Tap className={styles.link} onTap={view}>
              {t.tapForFullSize}
            </Tap>
          )}
        </div>
      </div>
    </section>
  )
}

/** Among the details. */
export function ReceiptSection({ purchase }: Props) {
  // The label is renamed because the purchase has a receiptDate of its own, taken out below: one
  // is the word, the other the value.
  const { invoiceNumber, receiptDate: dateOfReceipt, photoNotLoaded } = useTexts(boughtTexts)
  const { moment } = useDates()
  const { url, view } = usePhotos(purchase)
  const { receiptNumber, receiptDate, receiptNotes } = purchase
  return (
    <div className={styles.receipt}>
      {url && (
        <TapToView testId="purchase-receipt-large" onTap={view}>
          <AuthNetworkImage url={url} height={120} decodeWidth={800} error={<span>{photoNotLoaded}</span>} />
        </TapToView>
      )}
      {receiptNumber && <KeyValue label={invoiceNumber} value={receiptNumber} />}
      {receiptDate && <KeyValue label={dateOfReceipt} value={moment(receiptDate)} />}
      {receiptNotes && <p className={styles.framed}>{receiptNotes}</p>}
    </div>
  )
}
