/*
 * Shows one purchase in full on a sheet: its sums, receipt photos, goods, the people behind it and
 * its notes. Everything comes from the purchase handed in; no purchase is fetched here. Whoever
 * entered it may take it back while it is pending. That goes through a question which
 * `changePurchase` puts and saves, and its answer travels back to `cancel`, which closes the sheet
 * with `true`. The receipt part decides for itself whether it appears, from the photos alone.
 */
import { observer } from 'mobx-react-lite'
import { changePurchase } from '#classic/kit/goods/changePurchase.ts'
import { GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { cardAmount, photosOf } from '#classic/kit/goods/purchaseWords.ts'
import { TaxAndRoundOff } from '#classic/kit/goods/TaxAndRoundOff.tsx'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Section } from '#classic/kit/layout/Section.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CancelledIcon, InfoIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Person } from './Person.tsx'
import styles from './purchaseHistory.module.css'
import { viewReceipt } from './receipt.ts'
import { historyTexts } from './texts/index.ts'

interface Props {
  purchase: StockPurchase
  /** true: it was taken back, or a colleague has decided about it. */
  close: (isCancelled?: true) => void
}

/**
 * Draws from top to bottom what is known, and leaves out whole parts that have nothing to say: the
 * approver without a name, the reason of a rejection, the notes.
 */
export const HistoryDetails = observer(function HistoryDetails({ purchase, close }: Props) {
  const app = useApp()
  const t = useTexts(historyTexts)
  const bought = useTexts(boughtTexts)
  const older = useTexts(olderTexts)
  const { shop } = useTexts(commonTexts)
  const { user } = app.get(AuthProvider)
  const { status, createdById, subtotal, items, notes, rejectionReason } = purchase
  // Both ids can be undefined, and undefined equals undefined. Without the first check, a purchase
  // with no known creator would count as one's own whenever no user is there.
  const isOwn = createdById !== undefined && createdById === user?.id
  // The sheet goes away only on a true answer. With undefined it stays open on the same purchase,
  // and the caller hears nothing.
  const cancel = async () => {
    if (await askToCancel(app, purchase)) close(true)
  }
  // Two counts stand in the summary and mean different things: `items.length` is the number of
  // lines, `bottlesOf` looks into the lines. The button at the end needs three things at once: the
  // status is pending, the purchase is one's own, and the role may cancel. An approved purchase
  // has no button, even for its creator.
  return (
    <div className={styles.sheet} data-testid="history-details">
      <SheetHead title={t.detailsOf(purchase.vendorName)} />
      <Section title={t.summary}>
        <KeyValue label={shop} value={purchase.shopName} />
        <KeyValue label={t.godam} value={purchase.vendorName} />
        <KeyValue label={bought.items} value={older.products(items.length)} />
        <KeyValue label={t.totalQuantity} value={t.units(bottlesOf(purchase.items))} />
        <KeyValue label={older.subtotal} value={formatRupees(subtotal)} />
        <TaxAndRoundOff purchase={purchase} />
        <KeyValue strong line label={older.totalAmount} value={cardAmount(purchase)} />
      </Section>
      <Receipt purchase={purchase} />
      <Section title={bought.items}>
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
      <Section title={bought.auditTrail}>
        <div className={styles.people}>
          <Person
            title={t.createdShort}
            name={purchase.createdByName}
            role={purchase.createdByRole}
            at={purchase.createdAt}
          />
          {purchase.approvedByName && (
            <Person
              title={t.approvedShort}
              name={purchase.approvedByName}
              role={purchase.approvedByRole}
              at={purchase.approvedAt}
            />
          )}
          {rejectionReason && (
            <p className={styles.reason}>
              <InfoIcon width={18} />
              {rejectionReason}
            </p>
          )}
        </div>
      </Section>
      {notes && (
        <Section title={older.notes}>
          <p>{notes}</p>
        </Section>
      )}
      {status === 'pending' && isOwn && may(user?.role, 'cancelStockPurchases') && (
        <CustomButton
          kind="outlined"
          danger
          icon={<CancelledIcon />}
          label={t.cancelThis}
          haptic="medium"
          testId="history-cancel"
          onTap={cancel}
        />
      )}
    </div>
  )
})

function Receipt({ purchase }: Pick<Props, 'purchase'>) {
  const app = useApp()
  const t = useTexts(historyTexts)
  // Renamed because the purchase has a field `receiptDate` too, read a few steps below. This one
  // is only the label; the field is the date itself.
  const { receiptDate: dateOfReceipt, photoNotLoaded } = useTexts(boughtTexts)
  const { receipt } = useTexts(olderTexts)
  const { moment } = useDates()
  const { receiptNumber, receiptDate, receiptNotes } = purchase
  const photos = photosOf(purchase)
  // The photo decides about the whole section. With an empty list the number, date and notes of
  // the receipt aren't drawn either.
  if (!photos[0]) return null
  // The first photo serves as the preview, and a tap hands the full list to the viewer. With three
  // photos one is seen here and all three can be opened.
  return (
    <Section title={receipt}>
      {receiptNumber && <KeyValue label={t.receiptNumber} value={receiptNumber} />}
      {receiptDate && <KeyValue label={dateOfReceipt} value={moment(receiptDate)} />}
      {receiptNotes && <p>{t.notesOf(receiptNotes)}</p>}
      <TapToView testId="history-receipt" onTap={() => viewReceipt(app, photos)}>
        <AuthNetworkImage url={photos[0]} height={120} decodeWidth={800} error={<span>{photoNotLoaded}</span>} />
      </TapToView>
    </Section>
  )
}

/**
 * Runs from a tap and not while rendering, where React allows no hooks. So the texts come from
 * `Bhasha` through the app instead of `useTexts`.
 */
function askToCancel(app: App, purchase: StockPurchase): Promise<true | undefined> {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(historyTexts)
  const { amount, cannotBeUndone } = bhasha.of(olderTexts)
  // Hands over the question, what it is about, the saving and the words for both outcomes in one
  // go. Its promise is passed on as it is, so `cancel` relies on true meaning that the sheet has
  // to close.
  return changePurchase(app, {
    title: t.askCancel,
    icon: <CancelledIcon color="var(--red-deep)" />,
    text: t.askCancelExplained,
    about: (
      <>
        <KeyValue label={t.godam} value={purchase.vendorName} />
        <KeyValue label={amount} value={cardAmount(purchase)} />
        <KeyValue label={bhasha.of(boughtTexts).items} value={purchase.items.length} />
        <p>{cannotBeUndone}</p>
      </>
    ),
    yes: t.yesCancel,
    no: t.keepIt,
    danger: true,
    failed: t.notCancelled,
    // `saving` comes from `changePurchase` and is passed on untouched, so both work on the same
    // attempt.
    save: (saving) => app.get(StockPurchaseProvider).cancelPurchase(saving, purchase),
    onDone: () => SnackbarHelper.showSuccess(t.cancelled),
    testId: 'history-cancel-yes',
  })
}
