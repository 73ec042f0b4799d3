/*
 * Lists a vendor's purchases and payments under three tabs, with a button for older entries. The
 * account supplies the loaded ledger and the older pages; the chosen tab is local and filters only
 * what has already been loaded, without a new request. Tapping a row opens a sheet with the
 * details of that entry.
 */
import { useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { VendorAccount } from '#data/money/suppliers/VendorAccount.ts'
import { raisesDue, type VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BanknotesIcon, CartIcon, LongReceiptIcon, NextIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { TransactionSheet } from './TransactionSheet.tsx'
import { vendorTexts } from './texts/index.ts'
import { transactionKind } from './transactionKind.ts'
import styles from './vendors.module.css'

export function TransactionHistory({ of: account }: { of: VendorAccount }) {
  const t = useTexts(vendorTexts)
  const { all } = useTexts(commonTexts)
  const { loadMore } = useTexts(olderTexts)
  // The empty string stands for all types. It is falsy, so the filter below lets each entry
  // through.
  const [type, choose] = useState('')
  // Apart from the first, the values must equal the `type` of the entries, since they are compared
  // directly. An entry of some further type would appear under the first tab only.
  const tabs = [
    { value: '', label: all },
    { value: 'purchase', label: t.purchases },
    { value: 'payment', label: t.payments },
  ]
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.transactionHistory}</h2>
      <Tabs items={tabs} value={type} onPick={choose} label={t.transactionHistory} />
      <div className={styles.history}>
        <LoadView of={account.ledger}>
          {(ledger) => {
            // A ledger that may not be seen is treated as an empty list, so the code below has one
            // shape to handle.
            const entries = ledger === 'notAllowed' ? [] : ledger.filter((entry) => !type || entry.type === type)
            // The empty message waits until no older entries remain. Say 20 payments are loaded
            // and the purchases tab is chosen: the list is empty, but a purchase may still lie
            // further back, so only the button for more is offered.
            return (
              <>
                {entries.map((entry) => (
                  <Entry key={entry.id} entry={entry} />
                ))}
                {entries.length === 0 && !account.older.hasMore && (
                  <StateView
                    icon={<LongReceiptIcon width={48} />}
                    title={t.noTransactions}
                    text={t.noTransactionsExplained}
                  />
                )}
                <MoreButton of={account.older} label={loadMore} testId="vendor-history-more" />
              </>
            )
          }}
        </LoadView>
      </div>
    </Card>
  )
}

/**
 * One row of the list. The sign comes from `raisesDue` and the digits from the absolute amount, so
 * a stored -500 that lowers the due reads as one minus before the formatted 500, not two. The icon
 * goes by `isPurchase` instead, a separate question from the sign.
 */
function Entry({ entry }: { entry: VendorTransaction }) {
  const { isPurchase, label } = transactionKind(useApp().get(Bhasha), entry)
  const { receipt } = useTexts(olderTexts)
  const { moment } = useDates()
  const show = () => showSheet(() => <TransactionSheet entry={entry} />, { heights: [0.5, 0.85, 0.95], start: 1 })
  const Icon = isPurchase ? CartIcon : BanknotesIcon
  // `undefined` leaves the attribute off altogether, where `false` would be written out as "false"
  // and still match a style that only asks whether it is present.
  return (
    <Tap className={styles.entry} data-purchase={isPurchase || undefined} haptic="light" onTap={show}>
      <span className={styles.kind}>
        <Icon width={20} />
      </span>
      <span className={styles.words}>
        <b className={styles.name} data-lines="2">
          {entry.description}
        </b>
        <span className={styles.strong}>{label}</span>
        {entry.referenceNo && ` • ${entry.referenceNo}`}
        <span className={styles.soft}>{moment(entry.createdAt)}</span>
      </span>
      <span className={styles.side}>
        <b className={styles.strong}>{(raisesDue(entry) ? '+' : '-') + formatRupees(Math.abs(entry.amount))}</b>
        {entry.receiptImageUrl && <Tag icon={<ReceiptIcon />} label={receipt} />}
      </span>
      <NextIcon width={20} />
    </Tap>
  )
}
