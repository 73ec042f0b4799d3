/*
 * Records a payment to a vendor in a sheet, and hands over to a full page when a payment is found
 * unfinished. `BhugtaanState` holds the typed values, the error and the busy flag; the sheet only
 * shows them and passes changes back. The sheet's closing value decides what follows: 'unfinished'
 * opens the page for the same vendor, no value ends the matter.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { TypedPayment } from '#data/money/suppliers/SupplierPayment.ts'
import { PAYMENT_METHODS, type PaymentMethod } from '#data/money/suppliers/SupplierPaymentAttempt.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { BhugtaanState } from '#features/money/suppliers/BhugtaanState.ts'
import { bhugtaanScreen } from '#features/money/suppliers/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

/** What was left unfinished shows on a page that can send it again. */
export async function recordPayment(vendor: Vendor): Promise<void> {
  // The promise settles once the sheet has closed, so the page never opens on top of it.
  const end = await showSheet<'unfinished'>((close) => <RecordPayment vendor={vendor} close={close} />)
  if (end) await open(bhugtaanScreen, { vendor })
}

interface Props {
  vendor: Vendor
  close: (end?: 'unfinished') => void
}

const RecordPayment = observer(function RecordPayment({ vendor, close }: Props) {
  const app = useApp()
  const t = useTexts(vendorTexts)
  const { cash } = useTexts(commonTexts)
  const { upi } = useTexts(olderTexts)
  // Keyed by `PaymentMethod`, so the type checker asks for a label when a method is added. The
  // keys are the values kept in the state; only the labels are translated.
  const names: Readonly<Record<PaymentMethod, string>> = {
    Cash: cash,
    'Bank Transfer': t.bankTransfer,
    Cheque: t.cheque,
    UPI: upi,
    'Credit Card': t.creditCard,
  }
  const methods = PAYMENT_METHODS.map((value) => ({ value, label: names[value] }))
  // One state for the life of the sheet; a new one on each render would drop what was typed.
  const [state] = useState(() => new BhugtaanState(app, vendor.id))
  // Whatever `start` returns goes to React as the effect's cleanup, so the arrow's short form
  // matters here.
  useEffect(() => state.start(), [state])
  const { typed } = state
  // Waits for `hasLooked`, so nothing is decided before the state has checked for an earlier
  // attempt. After that either an attempt or a lock is enough.
  const isUnfinished = state.hasLooked && (state.attempt !== undefined || state.isLocked)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    // Runs when the flag changes, not on each render, so the sheet is not asked to close again and
    // again.
    if (isUnfinished) close('unfinished')
  }, [isUnfinished])
  // Makes a change handler for one field; the computed key sends only that field to the state.
  const type = (field: keyof TypedPayment) => (text: string) => state.change({ [field]: text })
  const pay = async () => {
    // On a false result the sheet stays open and `state.error` has its place above the button. On
    // success `close` gets no value, so `recordPayment` opens nothing more.
    if (!(await state.likho())) return
    SnackbarHelper.showSuccess(t.paymentRecorded)
    close()
  }
  return (
    <div className={styles.cards}>
      <SheetHead title={t.recordPayment} busy={state.isBusy} />
      <SureFields of={state.payment}>
        <AmountField
          label={t.amountNeeded}
          look="older"
          value={typed.amount}
          testId="vendor-pay-amount"
          onChange={type('amount')}
        />
        <ChoiceChips label={t.paymentMethod} items={methods} value={typed.method} onPick={type('method')} />
        <CustomTextField label={t.referenceOptional} value={typed.reference} onChange={type('reference')} />
        <CustomTextField label={t.descriptionOptional} lines={2} value={typed.note} onChange={type('note')} />
      </SureFields>
      <FormError text={state.error} testId="vendor-pay-error" />
      <CustomButton label={t.recordPayment} busy={state.isBusy} testId="vendor-pay-save" onTap={pay} />
    </div>
  )
})
