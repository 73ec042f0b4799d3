import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { FeeMethod } from '#classic/data/reports/excise/ExciseApiService.ts'
import type { ExciseLicense } from '#classic/data/reports/excise/ExciseLicense.ts'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'

const METHODS: readonly { readonly value: FeeMethod; readonly label: string; readonly testId: string }[] = [
  { value: 'cash', label: 'Cash', testId: 'fee-cash' },
  { value: 'upi', label: 'UPI', testId: 'fee-upi' },
  { value: 'card', label: 'Card', testId: 'fee-card' },
  { value: 'bank_transfer', label: 'Bank Transfer', testId: 'fee-bank' },
]

export const payFee = (license: ExciseLicense) =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label: 'Pay Monthly Fee', dismissable: 'back' },
    content: (close) => <PayFee license={license} close={close} />,
  })

const PayFee = observer(function PayFee({ license, close }: { license: ExciseLicense; close: () => void }) {
  const app = useApp()
  const excise = app.get(ExciseProvider)
  const [paying] = useState(() => new Action(app))
  useBusy(paying.busy)
  const { typed, field, change } = useTyped({
    amount: String(Math.round(license.monthlyFee)),
    method: 'cash' as FeeMethod,
    reference: '',
  })
  const [wrong, setWrong] = useState('')
  const [isUnsure, setUnsure] = useState(false)
  useEffect(() => void excise.isFeeUnsure(license.id).then(setUnsure), [excise, license])
  const pay = async () => {
    const amount = readTypedRupees(typed.amount)
    setWrong(amount ? '' : 'Please enter a valid amount')
    if (!amount) return
    const { method, reference } = typed
    if ((await excise.isFeeUnsure(license.id)) && !(await askAgain())) return
    const isPaid = await paying.run(async () => {
      const end = await excise.payLicenseFee({ licenseId: license.id, amount, method, reference })
      setUnsure(await excise.isFeeUnsure(license.id))
      if (end === 'saved') return true
      return new Refusal(end === 'unknown' ? '' : (end.why ?? 'Failed to pay license fee'))
    })
    if (!isPaid) return
    close()
    SnackbarHelper.showSuccess('Payment recorded successfully', 4000)
  }
  return (
    <DialogFrame look="older" title="Pay Monthly Fee">
      <CustomTextField
        label="Amount"
        prefix="₹ "
        keyboard="decimal"
        error={wrong || undefined}
        testId="fee-amount"
        {...field('amount')}
      />
      <ChoiceField
        label="Payment Method"
        items={METHODS}
        value={typed.method}
        onPick={(method) => change({ method })}
      />
      <CustomTextField label="Transaction Reference" testId="fee-reference" {...field('reference')} />
      <FormError
        isOpen
        testId="fee-unsure"
        text={
          isUnsure
            ? 'Nobody knows whether the last payment for this license went through. Find out before you pay again.'
            : undefined
        }
      />
      <FormError text={paying.error} testId="fee-error" />
      <Button look="older" label="Pay" busy={paying.busy} testId="fee-pay" onTap={pay} />
      <Button
        look="older"
        kind="outlined"
        label="Cancel"
        testId="fee-cancel"
        onTap={paying.busy ? undefined : () => close()}
      />
    </DialogFrame>
  )
})

const askAgain = () =>
  confirm({
    title: 'Pay again?',
    text: 'The last payment for this license may have gone through. If it has, the fee is paid twice.',
    yes: 'Pay again',
    no: 'Cancel',
    danger: true,
    yesTestId: 'fee-again',
    noTestId: 'fee-not-again',
  })
