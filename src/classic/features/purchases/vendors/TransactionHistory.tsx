/*
 * Lists a vendor account's transactions, narrowed by the chosen tab, and opens a sheet with the
 * details of the one tapped. `LoadView` hands over the ledger once it is there, the filter picks
 * from it, and each remaining entry becomes an `Entry`. The tab filters only what has been loaded,
 * so older pages can still bring matches to a tab that looks empty.
 */
import { useState } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { formatIstDateTime } from '#core/time/dateText.ts'
import type { VendorAccount } from '#data/money/suppliers/VendorAccount.ts'
import { raisesDue, type VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BanknotesIcon, CartIcon, LongReceiptIcon, NextIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { TransactionSheet } from './TransactionSheet.tsx'
import { kindOf } from './transactionKind.ts'
import styles from './vendors.module.css'

/**
 * Apart from the first, each value must equal an entry's `type` exactly, since the filter compares
 * the two.
 */
const TABS = [
  { value: '', label: 'All' },
  { value: 'purchase', label: 'Purchases' },
  { value: 'payment', label: 'Payments' },
]

export function TransactionHistory({ of: account }: { of: VendorAccount }) {
  const [type, choose] = useState('')
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Transaction History</h2>
      <Tabs items={TABS} value={type} onPick={choose} label="Transaction History" />
      <div className={styles.history}>
        <LoadView of={account.ledger}>
          {(ledger) => {
            // A ledger that may not be seen becomes an empty list, so the code below deals with
            // arrays alone. With no type chosen every entry passes. When none passes, the empty
            // state still waits until the account has nothing older, as "No Transactions Yet"
            // would be premature while more can be loaded.
            const entries = ledger === 'notAllowed' ? [] : ledger.filter((entry) => !type || entry.type === type)
            return (
              <>
                {entries.map((entry) => (
                  <Entry key={entry.id} entry={entry} />
                ))}
                {entries.length === 0 && !account.hasOlder && (
                  <StateView
                    icon={<LongReceiptIcon width={48} height={48} />}
                    title="No Transactions Yet"
                    text="Record a payment to see transaction history"
                  />
                )}
                <MoreButton of={account.older} label="Load more" testId="vendor-history-more" />
              </>
            )
          }}
        </LoadView>
      </div>
    </Card>
  )
}

/**
 * The icon and label follow `kindOf`, but the sign follows `raisesDue`, so the two are decided
 * apart. `Math.abs` drops the amount's own sign before the new one is put in front: an amount of
 * -500 that doesn't raise the due shows one minus, not two.
 */
function Entry({ entry }: { entry: VendorTransaction }) {
  const { isPurchase, label } = kindOf(entry)
  const show = () =>
    showSheet(() => <TransactionSheet entry={entry} />, { look: 'older', heights: [0.5, 0.85, 0.95], start: 1 })
  const Icon = isPurchase ? CartIcon : BanknotesIcon
  return (
    <Tap className={styles.entry} data-purchase={isPurchase || undefined} haptic="light" onTap={show}>
      <span className={styles.kind}>
        <Icon width={20} height={20} aria-hidden="true" />
      </span>
      <span className={styles.words}>
        <b className={styles.name}>{entry.description}</b>
        <span className={styles.strong}>{label}</span>
        {entry.referenceNo && ` • ${entry.referenceNo}`}
        <span className={styles.soft}>{formatIstDateTime(entry.createdAt)}</span>
      </span>
      <span className={styles.side}>
        <b className={styles.strong}>{(raisesDue(entry) ? '+' : '-') + formatRupees(Math.abs(entry.amount))}</b>
        {entry.receiptImageUrl && <Tag icon={<ReceiptIcon aria-hidden="true" />} label="Receipt" />}
      </span>
      <NextIcon width={20} height={20} aria-hidden="true" />
    </Tap>
  )
}
