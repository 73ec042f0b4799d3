import type { ReactNode } from 'react'
import type { StockPurchase } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { creatorOf, hasReceipt, lookOf, statusLabel } from '#classic/kit/goods/purchaseWords.ts'
import { formatIstDateTime } from '#core/time/dateText.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckCircleIcon, PersonIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { Items, Section, Summary, Totals } from './PurchaseParts.tsx'
import styles from './purchases.module.css'
import { ReceiptSection } from './Receipt.tsx'

export function PurchaseDetails({ purchase }: { purchase: StockPurchase }) {
  const { approvedByName, approvedAt, rejectionReason, rejectedAt, status } = purchase
  const { ink, fill, icon: Icon } = lookOf(status)
  const bhasha = useApp().get(Bhasha)
  const title = (
    <span className={styles.title}>
      <Icon width={24} height={24} color={ink} aria-hidden="true" />
      {purchase.vendorName}
    </span>
  )
  return (
    <div className={styles.details} data-testid="purchase-sheet">
      <SheetHead title={title} beside={<Tag label={statusLabel[status].toUpperCase()} ink={ink} fill={fill} />}>
        <span className={styles.soft}>Shop: {purchase.shopName}</span>
      </SheetHead>
      <Summary purchase={purchase} />
      <Items purchase={purchase} />
      <Totals purchase={purchase} />
      <Section title="Audit Trail">
        <Entry icon={<PersonIcon />} label="Created by" value={creatorOf(bhasha, purchase)} at={purchase.createdAt} />
        {approvedByName && approvedAt && (
          <Entry icon={<CheckCircleIcon />} label="Approved by" value={approvedByName} at={approvedAt} />
        )}
        {rejectionReason && <Entry icon={<CancelledIcon />} label="Rejected" value={rejectionReason} at={rejectedAt} />}
      </Section>
      {hasReceipt(purchase) && (
        <Section title="Receipt">
          <ReceiptSection purchase={purchase} />
        </Section>
      )}
    </div>
  )
}

interface EntryProps {
  icon: ReactNode
  label: string
  value: string
  at: Date | undefined
}

const Entry = ({ icon, label, value, at }: EntryProps) => (
  <div className={styles.entry}>
    <span aria-hidden="true">{icon}</span>
    <div className={styles.words}>
      <span className={styles.soft}>{label}</span>
      <b>{value}</b>
      {at && <span className={styles.soft}>{formatIstDateTime(at)}</span>}
    </div>
  </div>
)
