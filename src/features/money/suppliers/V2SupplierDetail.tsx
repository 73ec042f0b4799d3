/*
 * Joins two separate loads on one page: the supplier's account from VendorProvider, and the
 * phone's own record of a payment that isn't finished. The account fills the balance, the contact
 * card and the ledger; the unfinished payment becomes a notice above them and can keep the pay
 * button there when the supplier is gone. Refreshing the page loads both, while closing the
 * payment form makes the page look up the unfinished payment again.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { SupplierPayment } from '#data/money/suppliers/SupplierPayment.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import type { VendorAccount } from '#data/money/suppliers/VendorAccount.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { attemptNoticeText } from './attemptNoticeText.ts'
import { BalanceCard } from './BalanceCard.tsx'
import { bhugtaanScreen } from './doors.ts'
import { LedgerRow } from './LedgerRow.tsx'
import { SupplierContactCard } from './SupplierContactCard.tsx'
import styles from './suppliers.module.css'
import { supplierScreenTexts } from './texts/index.ts'

type Props = ScreenProps<{ id: string }>

/** What is due to one supplier, and what was bought and paid. */
export default function V2SupplierDetail({ id, close }: Props) {
  // The key turns another id into a new mount, so that nothing loaded for the earlier supplier
  // shows under the new one.
  return <Supplier key={id} id={id} onBack={close} />
}

const Supplier = observer(function Supplier({ id, onBack }: { id: string; onBack: () => void }) {
  const app = useApp()
  const t = useTexts(supplierTexts)
  const { supplier, supplierNotFound } = useTexts(supplierScreenTexts)
  // The effect below depends on this object: of(id) has to give the same one at each render, or
  // each render would start another load.
  const account = app.get(VendorProvider).of(id)
  useEffect(() => void account.load(), [account])
  const unfinished = useLoad((app) => new Load(app, () => unfinishedPayment(app, id)), [id])
  // Title and foot go by this, whereas the body goes by the account's value, which can also be
  // 'gone'.
  const vendor = account.known
  const waiting = unfinished.value
  // The value may be undefined, one of the words 'none' and 'unreadable', or the payment itself;
  // typeof picks out the payment.
  const isWaiting = typeof waiting === 'object' && waiting.state === 'pending'
  // Only the payment form can send an unfinished payment again, so it opens even if the supplier was deleted meanwhile.
  const paid = vendor ?? (account.value === 'gone' && isWaiting ? { id, name: supplier } : undefined)
  // The form's result isn't asked for: one that was left without success may have put an
  // unfinished payment on the phone, so it is looked up after any close.
  const pay = async (vendor: Pick<Vendor, 'id' | 'name'>) => {
    await open(bhugtaanScreen, { vendor })
    await unfinished.load()
  }
  // Without the right to pay, or with nobody to pay, this is falsy and the page has no pay button.
  const foot = paid && app.get(AuthProvider).may('paySuppliers') && (
    <PageFoot>
      <V2Button label={t.recordPayment} minHeight={54} testId="v2-supd-bhugtaan" onTap={() => pay(paid)} />
    </PageFoot>
  )
  // Both loads of a refresh run side by side, and it ends when the slower one does.
  return (
    <V2Page
      pad="12px 16px 24px"
      title={vendor?.name ?? supplier}
      subtitle={vendor?.city?.trim()}
      onBack={onBack}
      bottom={foot}
      onRefresh={() => Promise.all([account.load(), unfinished.load()])}
    >
      {typeof waiting === 'object' && <Notice text={attemptNoticeText(t, waiting, true)} />}
      {waiting === 'unreadable' && <Notice text={t.savedPaymentUnreadable} />}
      <LoadView of={account}>
        {(vendor) =>
          vendor === 'gone' ? (
            <ListNote isBad text={supplierNotFound} />
          ) : (
            <>
              <BalanceCard vendor={vendor} />
              <SupplierContactCard vendor={vendor} />
              <V2FormSection title={t.purchasesAndPayments} />
              <Ledger of={account} />
            </>
          )
        }
      </LoadView>
    </V2Page>
  )
})

const Notice = ({ text }: { text: string }) => (
  <p className={styles.notice} role="status" data-testid="v2-supd-atka-suchi">
    {text}
  </p>
)

/** Unless the ledger has it by now. */
async function unfinishedPayment(app: App, vendorId: string) {
  // The order matters: unfinished is read only after find() has ended.
  const payment = new SupplierPayment(app, vendorId)
  await payment.find()
  // The word tells "looked and found nothing" apart from a load that has no value yet.
  return payment.unfinished ?? 'none'
}

const Ledger = observer(function Ledger({ of: account }: { of: VendorAccount }) {
  const t = useTexts(supplierTexts)
  const { loadMore } = useTexts(workTexts)
  const { value, isLoading, hasFailed, load } = account.ledger
  // Above it the page says already how old supplier and ledger are.
  const ledger = { value, isLoading, hasFailed: hasFailed && value === undefined, load }
  // 'notAllowed' comes as a loaded value, not as a failure, so it has to be sorted out before the
  // entries are mapped.
  return (
    <LoadView of={ledger} empty={<ListNote text={t.nothingYet} />} failed={t.historyDidNotLoad}>
      {(entries) =>
        entries === 'notAllowed' ? (
          <ListNote isBad text={t.historyNotAllowed} />
        ) : (
          <>
            {entries.map((entry) => (
              <LedgerRow key={entry.id} entry={entry} />
            ))}
            <MoreButton of={account.older} label={loadMore} testId="v2-supd-aur" />
          </>
        )
      }
    </LoadView>
  )
})
