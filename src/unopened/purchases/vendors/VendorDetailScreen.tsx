/*
 * Shows all that is known of one vendor and offers the actions on it. The screen gets only an id;
 * the account behind it comes from `VendorProvider`, is loaded on arrival and is watched by the
 * observer, so changes to it redraw the page. The loaded vendor is passed down to the cards, while
 * the history gets the account itself, because it needs the ledger and its older pages.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { maskVendorAccountNumber, type Vendor, vendorAddress } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  BankIcon,
  BanknotesIcon,
  CallIcon,
  EditIcon,
  ErrorMarkIcon,
  LocationIcon,
  MailIcon,
  PersonIcon,
  ReceiptIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { addBankAccount } from './AddBankAccount.tsx'
import { FinancialSummary } from './FinancialSummary.tsx'
import { recordPayment } from './RecordPayment.tsx'
import { vendorFormScreen } from './screens.ts'
import { TransactionHistory } from './TransactionHistory.tsx'
import { vendorTexts } from './texts/index.ts'
import { ActiveTag, VendorIcon } from './VendorCard.tsx'
import styles from './vendors.module.css'

type Props = ScreenProps<{ vendorId: string }>

/**
 * Passes the stack's `close` on as `onBack`, which serves both the page's back button and the one
 * shown when the vendor is gone.
 */
export default function VendorDetailScreen({ vendorId, close }: Props) {
  return <Detail vendorId={vendorId} onBack={close} />
}

const Detail = observer(function Detail({ vendorId, onBack }: { vendorId: string; onBack: () => void }) {
  const t = useTexts(vendorTexts)
  const { goBack } = useTexts(olderTexts)
  const { editDetails } = useTexts(commonTexts)
  const account = useApp().get(VendorProvider).of(vendorId)
  // `void` discards the promise, since React takes an effect's return value for a cleanup
  // function. Another id gives another account and so another load.
  useEffect(() => void account.load(), [account])
  // Undefined until a vendor is at hand; the pen below has no action until then.
  const { known } = account
  const edit = async () => {
    // The `!` holds because the pen gets `edit` only once `known` is set.
    await open(vendorFormScreen, { vendor: known! })
    // Loads again however the form was closed, as its result is not looked at. Waiting for `open`
    // first matters: an earlier load would fetch the details from before the edit.
    void account.load()
  }
  const pen = (
    <IconButton label={editDetails} icon={<EditIcon width={24} />} testId="vendor-edit" onTap={known && edit} />
  )
  // `account.load` is handed over as a bare function, so it must work without being called on the
  // account. A vendor that is gone counts as a loaded result, not as a failure, and so is told
  // apart inside the view, with a way back in place of another try.
  return (
    <Page pad="16px" title={t.details} onBack={onBack} actions={pen} onRefresh={account.load}>
      <LoadView of={account} skeleton={<SkeletonList count={3} row={<CardSkeleton height={140} />} />}>
        {(vendor) =>
          vendor === 'gone' ? (
            <StateView
              kind="loadError"
              icon={<ErrorMarkIcon width={64} />}
              title={t.notFound}
              action={{ label: goBack, onTap: onBack }}
            />
          ) : (
            <div className={styles.cards}>
              <HeaderCard vendor={vendor} />
              <FinancialSummary vendor={vendor} />
              <QuickActions vendor={vendor} />
              {vendor.bankAccounts.length > 0 && <BankAccounts vendor={vendor} />}
              <TransactionHistory of={account} />
            </div>
          )
        }
      </LoadView>
    </Page>
  )
})

/**
 * Lists the contact details below the name, leaving out the rows that have no value.
 */
function HeaderCard({ vendor }: { vendor: Vendor }) {
  const t = useTexts(vendorTexts)
  const { address, city } = vendor
  // The address row is the special case. With neither address nor city defined it is dropped. If
  // one is defined but the joined text comes out empty, as with an empty string, it says that
  // there is no address.
  const rows: readonly [ReactNode, string, string | undefined][] = [
    [<PersonIcon key="" />, t.contactPerson, vendor.contactPerson],
    [<CallIcon key="" />, t.phone, vendor.phone],
    [<MailIcon key="" />, t.email, vendor.email],
    [
      <LocationIcon key="" />,
      t.address,
      (address ?? city) === undefined ? undefined : vendorAddress(vendor) || t.noAddress,
    ],
    [<ReceiptIcon key="" />, t.taxId, vendor.taxId],
  ]
  // Only `undefined` hides a row. The label serves as the key, so the labels must differ from one
  // another in each language.
  return (
    <Card pad={16}>
      <div className={styles.head}>
        <VendorIcon isActive={vendor.isActive} />
        <div className={styles.words}>
          <h2 className={styles.title}>{vendor.name}</h2>
          <ActiveTag isActive={vendor.isActive} />
        </div>
      </div>
      {rows.map(
        ([icon, label, value]) =>
          value !== undefined && (
            <div key={label} className={styles.line}>
              {icon}
              <div className={styles.words}>
                <span className={styles.soft}>{label}</span>
                <p>{value}</p>
              </div>
            </div>
          ),
      )}
    </Card>
  )
}

/**
 * Each tap opens a sheet over this page and hands it the vendor as it stood at this render.
 */
function QuickActions({ vendor }: { vendor: Vendor }) {
  const t = useTexts(vendorTexts)
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.quickActions}</h2>
      <SideBySide>
        <Tap className={styles.quick} testId="vendor-pay" onTap={() => recordPayment(vendor)}>
          <BanknotesIcon width={32} />
          {t.recordPayment}
        </Tap>
        <Tap className={styles.quick} testId="vendor-bank" onTap={() => addBankAccount(vendor)}>
          <BankIcon width={32} />
          {t.addBankAccount}
        </Tap>
      </SideBySide>
    </Card>
  )
}

/**
 * Shown only for a vendor with at least one account, so it has no wording for none. Account
 * numbers pass through the mask before display; a new place that shows them should do the same.
 */
function BankAccounts({ vendor }: { vendor: Vendor }) {
  const t = useTexts(vendorTexts)
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.bankAccounts}</h2>
      {vendor.bankAccounts.map((account) => (
        <div key={account.id} className={styles.line}>
          <BankIcon />
          <div className={styles.words}>
            <b>{account.bankName}</b> {account.isDefault && <Tag tone="good" label={t.default} />}
            <p>{account.accountHolder}</p>
            <code>{maskVendorAccountNumber(account.accountNumber)}</code>
          </div>
        </div>
      ))}
    </Card>
  )
}
