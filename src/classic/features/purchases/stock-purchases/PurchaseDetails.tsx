/*
 * Shows a single purchase in full, as the content of the sheet that a card of the history opens.
 * Summary, goods and sums are the same parts as in a waiting card; the trail of who did what and
 * the receipt's section come after them. It reads everything from the purchase handed in and
 * offers no decision.
 */
import type { ReactNode } from 'react'
import { enteredBy, hasReceipt } from '#classic/kit/goods/purchaseWords.ts'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Section } from '#classic/kit/layout/Section.tsx'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckCircleIcon, PersonIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Items, Summary, Totals } from './PurchaseParts.tsx'
import styles from './purchases.module.css'
import { ReceiptSection } from './Receipt.tsx'
import { approvalTexts } from './texts/index.ts'

export function PurchaseDetails({ purchase }: { purchase: StockPurchase }) {
  // This is the label; the person's name is `approvedByName` from the purchase.
  const { approvedBy } = useTexts(approvalTexts)
  const t = useTexts(boughtTexts)
  const older = useTexts(olderTexts)
  const { approvedByName, approvedAt, rejectionReason, rejectedAt, status } = purchase
  // Renamed with a capital, since JSX takes a lower-case tag for an HTML element.
  const { ink, fill, icon: Icon } = statusLook('older', status)
  const bhasha = useApp().get(Bhasha)
  const title = (
    <span className={styles.title}>
      <Icon width={24} color={ink} />
      {purchase.vendorName}
    </span>
  )
  // The trail always starts with who entered it. An approval is listed once both its name and its
  // time are there. A rejection hangs on its reason, which stands where the others have a name.
  return (
    <div className={styles.details} data-testid="purchase-sheet">
      <SheetHead title={title} beside={<Tag label={older[status].toUpperCase()} ink={ink} fill={fill} />}>
        <span className={shared.soft13}>{t.shopNamed(purchase.shopName)}</span>
      </SheetHead>
      <Summary purchase={purchase} />
      <Items purchase={purchase} />
      <Totals purchase={purchase} />
      <Section title={t.auditTrail}>
        <Entry icon={<PersonIcon />} label={t.createdBy} value={enteredBy(bhasha, purchase)} at={purchase.createdAt} />
        {approvedByName && approvedAt && (
          <Entry icon={<CheckCircleIcon />} label={approvedBy} value={approvedByName} at={approvedAt} />
        )}
        {rejectionReason && (
          <Entry icon={<CancelledIcon />} label={older.rejected} value={rejectionReason} at={rejectedAt} />
        )}
      </Section>
      {hasReceipt(purchase) && (
        <Section title={older.receipt}>
          <ReceiptSection purchase={purchase} />
        </Section>
      )}
    </div>
  )
}

/**
 * `at` has to be passed even when it is undefined, so that no caller forgets the time unnoticed.
 */
interface EntryProps {
  icon: ReactNode
  label: string
  value: string
  at: Date | undefined
}

/**
 * A step of the trail. Without a time its last line is left out, as for a rejection that has only
 * a reason.
 */
function Entry({ icon, label, value, at }: EntryProps) {
  const { moment } = useDates()
  return (
    <div className={styles.entry}>
      <span aria-hidden="true">{icon}</span>
      <div className={styles.words}>
        <span className={shared.soft13}>{label}</span>
        <b>{value}</b>
        {at && <span className={shared.soft13}>{moment(at)}</span>}
      </div>
    </div>
  )
}
