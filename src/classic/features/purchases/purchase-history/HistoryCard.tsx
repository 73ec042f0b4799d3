/*
 * Shows one purchase of the history as a card, with its status, amount, receipt and the people
 * behind it. A tap on the main part opens the details in a sheet, and a purchase that is cancelled
 * there is reported to the parent through `onCancelled`. The receipt has its own tap target beside
 * the main one, so that it opens the photos and not the details. Who approved it shows only for an
 * approved purchase whose approver has a name; a rejected one shows its reason, or a fixed text
 * when that is empty.
 */
import { observer } from 'mobx-react-lite'
import { cardAmount, photosOf } from '#classic/kit/goods/purchaseWords.ts'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { statusLook } from '#kit/theme/statusLook.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { HistoryDetails } from './HistoryDetails.tsx'
import { Person } from './Person.tsx'
import styles from './purchaseHistory.module.css'
import { viewReceipt } from './receipt.ts'
import { historyTexts } from './texts/index.ts'

/**
 * The card changes no purchase itself. `onCancelled` is where the parent can bring its list up to
 * date; what it returns isn't awaited.
 */
interface Props {
  purchase: StockPurchase
  onCancelled: () => unknown
}

/** One purchase. A tap shows the rest. */
export const HistoryCard = observer(function HistoryCard({ purchase, onCancelled }: Props) {
  const app = useApp()
  const t = useTexts(historyTexts)
  const older = useTexts(olderTexts)
  const { id, vendorName, shopName, items, status } = purchase
  // The status picks the colours and the icon here, and further down its own name is the key of
  // its text in `olderTexts`.
  const { ink, fill, icon: Icon } = statusLook('older', status)
  // The first photo is the thumbnail, while a tap on it hands over all of them. Without photos
  // there is no thumbnail at all. It is decoded at 132 for a width of 44, three times as wide, to
  // stay sharp on dense screens.
  const photos = photosOf(purchase)
  const show = async () => {
    const details = { look: 'older', heights: [0.5, 0.85, 0.95], start: 1, maxHeight: 0.95 } as const
    // The sheet can close with true or with nothing. Closing it without a cancellation gives
    // undefined, and the parent isn't told.
    const isCancelled = await showSheet<true>((close) => <HistoryDetails purchase={purchase} close={close} />, details)
    if (isCancelled) onCancelled()
  }
  return (
    <Card testId={`history-${id}`}>
      <div className={styles.whole}>
        <div className={styles.card}>
          <Tap className={styles.main} testId={`history-open-${id}`} onTap={show}>
            <IconBox icon={<Icon width={24} />} tone={ink} fill={fill} />
            <span className={styles.words}>
              <b>{vendorName}</b>
              <small>{shopName}</small>
              <small style={{ color: ink }}>{older[status]}</small>
            </span>
            <span className={styles.side}>
              <b>{cardAmount(purchase)}</b>
              <small>{older.items(items.length)}</small>
            </span>
          </Tap>
          {photos[0] && (
            <Tap
              className={styles.thumb}
              aria-label={older.receipt}
              testId={`history-photo-${id}`}
              onTap={() => viewReceipt(app, photos)}
            >
              <AuthNetworkImage
                url={photos[0]}
                width={44}
                height={44}
                decodeWidth={132}
                error={<BrokenPictureIcon width={24} />}
              />
            </Tap>
          )}
        </div>
        <div className={styles.people}>
          <Person
            title={t.created}
            name={purchase.createdByName}
            role={purchase.createdByRole}
            at={purchase.createdAt}
          />
          {status === 'approved' && purchase.approvedByName && (
            <Person
              title={t.approved}
              name={purchase.approvedByName}
              role={purchase.approvedByRole}
              at={purchase.approvedAt}
            />
          )}
          {status === 'rejected' && (
            <p>
              <small>{t.rejectedBecause}</small>
              <b>{purchase.rejectionReason || t.noReason}</b>
            </p>
          )}
        </div>
      </div>
    </Card>
  )
})
