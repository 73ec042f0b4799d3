/*
 * Puts a dialog on the page stack where the fee for one excise license is entered and paid.
 * FeeState holds the amount, method and reference, and its entry carries the save that the fields
 * and both buttons follow. Each edit goes through change into that state; the pay press marks the
 * form as tried, saves the entry, and closes only when the answer is 'saved'. The last recorded
 * fee is looked up on the side and shown above the form once it is there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { ExciseLicense } from '#data/stock/excise/ExciseLicense.ts'
import { ExciseProvider, type PaidFee } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { excisePageTexts } from '../texts/index.ts'
import { FeeState, NO_ROOM } from './FeeState.ts'

/**
 * Called from outside any component, where hooks cannot run, so the label comes from Bhasha here
 * and from useTexts inside the dialog. The dialog closes without an answer: the caller is not told
 * whether the fee was paid or cancelled.
 */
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
  // Made once for the life of the dialog. A new FeeState on each render would lose what was typed
  // and the save under way.
  const [state] = useState(() => new FeeState(app, license))
  // change is called without its object below, so it has to keep working when taken off state.
  const { amount, method, reference, rupees, entry, change } = state
  // Holds the amount error back until the first press, so an untouched form shows none.
  const [hasTried, setTried] = useState(false)
  const [last, setLast] = useState<PaidFee>()
  // void makes the effect return nothing: React would take a returned promise for a cleanup
  // function.
  useEffect(() => void excise.lastFee(license.id).then(setLast), [excise, license])
  const methods = [
    { value: 'cash', label: common.cash, testId: 'fee-cash' },
    { value: 'upi', label: older.upi, testId: 'fee-upi' },
    { value: 'card', label: older.card, testId: 'fee-card' },
    { value: 'bank_transfer', label: t.bankTransfer, testId: 'fee-bank' },
  ] as const
  const pay = async () => {
    setTried(true)
    // Without usable rupees the press ends here, unless the save is locked: then it goes on to
    // entry.save() whatever the amount field holds. Any answer but 'saved' leaves the dialog open
    // with its input.
    if ((!rupees && !entry.saving.locked) || (await entry.save()) !== 'saved') return
    close()
    SnackbarHelper.showSuccess(t.feePaid, 4000)
  }
  return (
    <DialogFrame title={t.payMonthlyFee}>
      {last && <p data-testid="fee-last">{t.feeRecorded(formatPaperDay(last.day), formatExactRupees(last.amount))}</p>}
      <SureFields of={entry}>
        <CustomTextField
          label={older.amount}
          prefix="₹ "
          keyboard="decimal"
          error={hasTried && !rupees ? t.wrongAmount : undefined}
          value={amount}
          testId="fee-amount"
          onChange={(text) => change({ amount: text })}
        />
        <ChoiceField
          label={t.paymentMethod}
          items={methods}
          value={method}
          onPick={(picked) => change({ method: picked })}
        />
        <CustomTextField
          label={t.reference}
          value={reference}
          testId="fee-reference"
          onChange={(text) => change({ reference: text })}
        />
      </SureFields>
      <SureButton
        of={entry.saving}
        label={t.pay}
        failed={t.feeNotPaid}
        refused={({ code }) => (code === NO_ROOM ? t.noRoom : undefined)}
        testId="fee-pay"
        errorTestId="fee-error"
        onSave={pay}
      />
      <CustomButton
        kind="outlined"
        label={common.cancel}
        testId="fee-cancel"
        onTap={entry.saving.state === 'saving' ? undefined : () => close()}
      />
    </DialogFrame>
  )
})
