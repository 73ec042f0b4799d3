import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { Action } from '#core/async/Action.ts'
import { PAYMENT_METHODS, type PaymentMethod } from '#data/money/suppliers/SupplierPaymentAttempt.ts'
import { SupplierPayments } from '#data/money/suppliers/SupplierPayments.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { bhugtaanScreen } from '#features/money/suppliers/screens.ts'
import { askWhetherAnother } from '#kit/another/askWhetherAnother.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { useBusy, useLayerWork } from '#kit/stack/useLayer.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type NewPayment, payOnce } from './payOnce.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

/** What was left unfinished shows on a page that can send it again. */
export async function recordPayment(vendor: Vendor): Promise<void> {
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
  const names: Readonly<Record<PaymentMethod, string>> = {
    Cash: cash,
    'Bank Transfer': t.bankTransfer,
    Cheque: t.cheque,
    UPI: upi,
    'Credit Card': t.creditCard,
  }
  const methods = PAYMENT_METHODS.map((value) => ({ value, label: names[value] }))
  const [paying] = useState(() => new Action(app))
  const [seen] = useState(() => app.get(SupplierPayments).seenOf(vendor.id))
  const [typed, setTyped] = useState<NewPayment>({ amount: '', method: 'Cash', reference: '', note: '' })
  // Its answer decides what opens next.
  useBusy(paying.busy)
  useLayerWork(useWork(() => ({ ...typed })))
  const type = (field: keyof NewPayment) => (text: string) => setTyped({ ...typed, [field]: text })
  const pay = async () => {
    let end = await paying.run(() => payOnce(app, vendor.id, typed, seen))
    if (typeof end === 'object') {
      const isAnother = await askWhetherAnother(app, end.equal)
      if (isAnother === false) close()
      if (!isAnother) return
      end = await paying.run(() => payOnce(app, vendor.id, typed))
    }
    if (end === 'recorded') SnackbarHelper.showSuccess(t.paymentRecorded)
    if (end) close(end === 'unfinished' ? end : undefined)
  }
  return (
    <div className={styles.cards}>
      <SheetHead title={t.recordPayment} busy={paying.busy} />
      <fieldset className={styles.cards} disabled={paying.busy}>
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
      </fieldset>
      <FormError text={paying.error} testId="vendor-pay-error" />
      <CustomButton label={t.recordPayment} busy={paying.busy} testId="vendor-pay-save" onTap={pay} />
    </div>
  )
})
