/*
 * Draws a purchase as a card, in two forms. One that waits lies open with its goods, sums and
 * receipt; one of the history shows only counts and the amount, and opens `PurchaseDetails` in a
 * sheet when tapped. Both get `decide` from the list and pass it to `Decision`, whose buttons hand
 * the purchase back to it. The cards themselves keep no state and change nothing in the purchase.
 */
import { cardAmount, creatorText, hasReceipt } from '#classic/kit/goods/purchaseWords.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, ClockIcon, CloseIcon, InfoIcon, NextIcon, PersonIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PurchaseDetails } from './PurchaseDetails.tsx'
import { Items, PurchaseHead, Summary, Totals } from './PurchaseParts.tsx'
import styles from './purchases.module.css'
import { ReceiptAttachment } from './Receipt.tsx'
import { approvalTexts } from './texts/index.ts'

/**
 * What the two buttons do, given by whoever shows the list. The result goes back to the button's
 * `onTap`, so a promise may be returned as well.
 */
export interface Decide {
  readonly approve: (purchase: StockPurchase) => unknown
  readonly reject: (purchase: StockPurchase) => unknown
}

interface Props {
  purchase: StockPurchase
  /** Missing for whoever may not, or when it is decided. */
  decide: Decide | undefined
}

/** One that waits, with all that has to be looked at. */
export const PendingCard = ({ purchase, decide }: Props) => (
  <Card testId={`purchase-pending-${purchase.id}`}>
    <PurchaseHead purchase={purchase} />
    <div className={styles.body}>
      <Author purchase={purchase} />
      <Summary purchase={purchase} />
      <Items purchase={purchase} />
      <Totals purchase={purchase} />
      {hasReceipt(purchase) && <ReceiptAttachment purchase={purchase} />}
      {decide ? <Decision purchase={purchase} decide={decide} minHeight={48} /> : <OnlyAbove />}
    </div>
  </Card>
)

/**
 * Stands in a waiting card where the buttons would be, so that it is clear why there are none. A
 * card of the history just leaves the place empty.
 */
function OnlyAbove() {
  const { onlyAbove } = useTexts(approvalTexts)
  return (
    <p className={styles.note}>
      <InfoIcon width={20} />
      {onlyAbove}
    </p>
  )
}

/**
 * For the two counts, so that they stay quieter than the receipt's tag beside them.
 */
const GREY = { ink: 'var(--ink)', fill: 'var(--container)' }

/** One of the history. A tap shows the rest. */
export function PurchaseCard({ purchase, decide }: Props) {
  const t = useTexts(olderTexts)
  // The sheet keeps the purchase with which it was opened: if the list gets a new object for it
  // meanwhile, the open sheet doesn't follow.
  const show = () =>
    showSheet(() => <PurchaseDetails purchase={purchase} />, { heights: [0.5, 0.85, 0.95], start: 1, maxHeight: 0.95 })
  // `Decision` stands beside the `Tap`, not within it. Inside, a tap on approve or reject could
  // also open the details.
  return (
    <Card testId={`purchase-${purchase.id}`}>
      <Tap className={styles.tappable} testId={`purchase-details-${purchase.id}`} onTap={show}>
        <PurchaseHead purchase={purchase} />
        <span className={styles.body}>
          <span className={styles.tags}>
            <Tag label={t.items(purchase.items.length)} {...GREY} />
            <Tag label={t.bottles(bottlesOf(purchase.items))} {...GREY} />
            {hasReceipt(purchase) && <Tag icon={<ReceiptIcon />} label={t.receipt} ink="var(--navy)" />}
            <b>{cardAmount(purchase)}</b>
          </span>
          <Author purchase={purchase} chevron />
        </span>
      </Tap>
      {decide && (
        <div className={styles.body}>
          <Decision purchase={purchase} decide={decide} minHeight={44} />
        </div>
      )}
    </Card>
  )
}

/**
 * Who entered it and when. The chevron is only for the card of the history, where a tap leads
 * further.
 */
function Author({ purchase, chevron }: { purchase: StockPurchase; chevron?: boolean }) {
  const bhasha = useApp().get(Bhasha)
  const { moment } = useDates()
  return (
    <span className={styles.author}>
      <PersonIcon width={18} />
      <span className={styles.who}>{creatorText(bhasha, purchase)}</span>
      <span className={styles.time}>
        <ClockIcon width={18} />
        {moment(purchase.createdAt)}
        {chevron && <NextIcon width={20} />}
      </span>
    </span>
  )
}

/**
 * `decide` may not be missing here: both cards look for it before they draw the buttons.
 */
interface DecisionProps {
  purchase: StockPurchase
  decide: Decide
  minHeight: number
}

/**
 * `approve` and `reject` are taken out of their object and called bare, so they can't rely on
 * `this`. An implementation with methods of a class has to bind them first.
 */
function Decision({ purchase, decide: { approve, reject }, minHeight }: DecisionProps) {
  const t = useTexts(olderTexts)
  return (
    <SideBySide min={120}>
      <CustomButton
        kind="outlined"
        danger
        minHeight={minHeight}
        icon={<CloseIcon />}
        label={t.reject}
        testId={`purchase-reject-${purchase.id}`}
        onTap={() => reject(purchase)}
      />
      <CustomButton
        accent="var(--green-deep)"
        minHeight={minHeight}
        icon={<CheckIcon />}
        label={t.approve}
        testId={`purchase-approve-${purchase.id}`}
        onTap={() => approve(purchase)}
      />
    </SideBySide>
  )
}
