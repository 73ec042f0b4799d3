import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { type StockPurchase, totalQuantity } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#classic/data/purchases/purchases/StockPurchaseProvider.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { cardAmount } from '#classic/kit/goods/purchaseWords.ts'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { may } from '#core/access/permissions.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatIstDateTime } from '#core/time/dateText.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CancelledIcon, InfoIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { useApp } from '#l10n/useApp.ts'
import { Person } from './Person.tsx'
import styles from './purchaseHistory.module.css'
import { photosOf, viewReceipt } from './receipt.ts'

interface Props {
  purchase: StockPurchase
  /** true: it was taken back. */
  close: (isCancelled?: true) => void
}

export const HistoryDetails = observer(function HistoryDetails({ purchase, close }: Props) {
  const { user } = useApp().get(AuthProvider)
  const { status, createdById, subtotal, taxAmount, roundOff, items, notes, rejectionReason } = purchase
  const isOwn = createdById !== undefined && createdById === user?.id
  const cancel = async () => {
    if (await askToCancel(purchase)) close(true)
  }
  return (
    <div className={styles.sheet} data-testid="history-details">
      <SheetHead title={`Purchase Details  ·  ${purchase.vendorName}`} />
      <Section title="Summary">
        <KeyValue label="Shop" value={purchase.shopName} />
        <KeyValue label="Godam" value={purchase.vendorName} />
        <KeyValue label="Items" value={`${items.length} products`} />
        <KeyValue label="Total Quantity" value={`${totalQuantity(purchase)} units`} />
        <KeyValue label="Subtotal" value={formatRupees(subtotal)} />
        <KeyValue label="TCS (2%)" value={formatRupees(taxAmount)} />
        {roundOff !== 0 && (
          <KeyValue label="Round Off" value={`${roundOff > 0 ? '+' : ''}${formatRupees(roundOff, { minus: '-₹' })}`} />
        )}
        <KeyValue strong line label="Total Amount" value={cardAmount(purchase)} />
      </Section>
      <Receipt purchase={purchase} />
      <Section title="Items">
        <GoodsTable
          isFramed
          lines={items.map((item) => ({
            ...item,
            name: (
              <DisplayNameText
                text={item.displayName ?? item.productName}
                boldStart={item.boldStart}
                boldLength={item.boldLength}
                maxLines={2}
              />
            ),
          }))}
        />
      </Section>
      <Section title="Audit Trail">
        <div className={styles.people}>
          <Person title="Created" name={purchase.createdByName} role={purchase.createdByRole} at={purchase.createdAt} />
          {purchase.approvedByName && (
            <Person
              title="Approved"
              name={purchase.approvedByName}
              role={purchase.approvedByRole}
              at={purchase.approvedAt}
            />
          )}
          {rejectionReason && (
            <p className={styles.reason}>
              <InfoIcon width={18} height={18} aria-hidden="true" />
              {rejectionReason}
            </p>
          )}
        </div>
      </Section>
      {notes && (
        <Section title="Notes">
          <p>{notes}</p>
        </Section>
      )}
      {status === 'pending' && isOwn && may(user?.role, 'cancelStockPurchases') && (
        <Button
          look="older"
          kind="outlined"
          danger
          icon={<CancelledIcon aria-hidden="true" />}
          label="Cancel This Purchase"
          haptic="medium"
          testId="history-cancel"
          onTap={cancel}
        />
      )}
    </div>
  )
})

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h3>{title}</h3>
    {children}
  </section>
)

function Receipt({ purchase }: Pick<Props, 'purchase'>) {
  const { receiptNumber, receiptDate, receiptNotes } = purchase
  const photos = photosOf(purchase)
  if (!photos[0]) return null
  return (
    <Section title="Receipt">
      {receiptNumber && <KeyValue label="Receipt #" value={receiptNumber} />}
      {receiptDate && <KeyValue label="Receipt Date" value={formatIstDateTime(receiptDate)} />}
      {receiptNotes && <p>Notes: {receiptNotes}</p>}
      <TapToView testId="history-receipt" onTap={() => viewReceipt(photos)}>
        <AuthNetworkImage url={photos[0]} height={120} decodeWidth={800} error={<span>Failed to load</span>} />
      </TapToView>
    </Section>
  )
}

async function askToCancel(purchase: StockPurchase): Promise<true | undefined> {
  const isDone = await askSure({
    title: 'Cancel Purchase?',
    icon: <CancelledIcon color="var(--red-deep)" aria-hidden="true" />,
    text: 'Are you sure you want to cancel this purchase request?',
    about: (
      <>
        <KeyValue label="Godam" value={purchase.vendorName} />
        <KeyValue label="Amount" value={cardAmount(purchase)} />
        <KeyValue label="Items" value={purchase.items.length} />
        <p>This action cannot be undone.</p>
      </>
    ),
    yes: 'Yes, Cancel',
    no: 'Keep it',
    danger: true,
    refused: ({ message }) => message || 'Failed to cancel purchase',
    save: (saving, _reason, app) => app.get(StockPurchaseProvider).cancelPurchase(saving, purchase),
    testId: 'history-cancel-yes',
  })
  if (isDone) SnackbarHelper.showSuccess('Purchase cancelled successfully')
  return isDone
}
