import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { FeeMethod } from '#data/stock/excise/ExciseApiService.ts'
import type { ExciseLicense } from '#data/stock/excise/ExciseLicense.ts'
import { ExciseProvider, type PaidFee } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useBusy, useLayerWork } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { excisePageTexts } from '../texts/index.ts'

export const payFee = (app: App, license: ExciseLicense) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return pageStack.push<void>({
    as: 'dialog',
    shape: { label: t.payMonthlyFee, dismissable: 'back' },
    content: (close) => <PayFee license={license} close={close} />,
  })
}

const PayFee = observer(function PayFee({ license, close }: { license: ExciseLicense; close: () => void }) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const excise = app.get(ExciseProvider)
  const [paying] = useState(() => new Action(app))
  useBusy(paying.busy)
  const { typed, field, change, work } = useTyped({
    amount: rupeesToType(license.monthlyFee),
    method: 'cash' as FeeMethod,
    reference: '',
  })
  useLayerWork(work)
  const [wrong, setWrong] = useState('')
  const [isUnsure, setUnsure] = useState(false)
  const [last, setLast] = useState<PaidFee>()
  const told = ({ day, amount }: PaidFee) => t.feeRecorded(formatPaperDay(day), formatExactRupees(amount))
  useEffect(() => {
    void excise.isFeeUnsure(license.id).then(setUnsure)
    void excise.lastFee(license.id).then(setLast)
  }, [excise, license])
  const methods = [
    { value: 'cash', label: common.cash, testId: 'fee-cash' },
    { value: 'upi', label: older.upi, testId: 'fee-upi' },
    { value: 'card', label: older.card, testId: 'fee-card' },
    { value: 'bank_transfer', label: t.bankTransfer, testId: 'fee-bank' },
  ] as const
  const pay = async () => {
    const amount = readTypedRupees(typed.amount)
    setWrong(amount ? '' : t.wrongAmount)
    if (!amount) return
    const { method, reference } = typed
    const before = await excise.lastFee(license.id)
    const isPaid = before?.day.slice(0, 7) === app.get(ServerClock).today.slice(0, 7)
    const doubt = (await excise.isFeeUnsure(license.id)) ? t.payAgainText : isPaid && told(before!)
    if (doubt && !(await askAgain(app, doubt))) return
    const isDone = await paying.run(async () => {
      const end = await excise.payLicenseFee({ licenseId: license.id, amount, method, reference })
      setUnsure(await excise.isFeeUnsure(license.id))
      if (end === 'saved') return true
      if (end === 'unknown') return new Refusal('')
      return new Refusal(end === 'noRoom' ? t.noRoom : failureText(app.get(Bhasha), end, t.feeNotPaid))
    })
    if (!isDone) return
    close()
    SnackbarHelper.showSuccess(t.feePaid, 4000)
  }
  return (
    <DialogFrame title={t.payMonthlyFee}>
      {last && <p data-testid="fee-last">{told(last)}</p>}
      <CustomTextField
        label={older.amount}
        prefix="₹ "
        keyboard="decimal"
        error={wrong || undefined}
        testId="fee-amount"
        {...field('amount')}
      />
      <ChoiceField
        label={t.paymentMethod}
        items={methods}
        value={typed.method}
        onPick={(method) => change({ method })}
      />
      <CustomTextField label={t.reference} testId="fee-reference" {...field('reference')} />
      <FormError isOpen testId="fee-unsure" text={isUnsure ? t.feeUnsure : undefined} />
      <FormError text={paying.error} testId="fee-error" />
      <CustomButton label={t.pay} busy={paying.busy} testId="fee-pay" onTap={pay} />
      <CustomButton
        kind="outlined"
        label={common.cancel}
        testId="fee-cancel"
        onTap={paying.busy ? undefined : () => close()}
      />
    </DialogFrame>
  )
})

const askAgain = (app: App, text: string) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return confirm({
    title: t.payAgain,
    text,
    yes: t.payOnceMore,
    danger: true,
    yesTestId: 'fee-again',
    noTestId: 'fee-not-again',
  })
}
