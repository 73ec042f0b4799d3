/*
 * Opens a dialog for one shop expense and writes it through a `KharchState`. The fields and
 * pickers put their values into that form; the save checks them in order, then hands over to
 * `form.save`. The dialog closes with true only when that succeeds, and this answer becomes the
 * result of `addExpense`. Cancelling closes without a value.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { NotesIcon, RupeeIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import { METHODS, methodLabel } from './paymentMethods.ts'

/** How long the notices of these pages stay. */
export const NOTICE_MS = 4000

/** Answers true once the expense is in the books. */
export const addExpense = (shopId: string): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: 'Add Expense' },
    content: (close) => <AddExpenseDialog shopId={shopId} close={close} />,
  })

const refuse = (why: string) => SnackbarHelper.showError(why, NOTICE_MS)

interface Props {
  shopId: string
  /**
   * Called with true after a successful save, and without an argument by Cancel, so the caller can
   * tell the two apart.
   */
  close: (isWritten?: true) => void
}

const AddExpenseDialog = observer(function AddExpenseDialog({ shopId, close }: Props) {
  const app = useApp()
  // The latest day that can be picked comes from the `ServerClock` instead of the clock of the
  // device.
  const today = app.get(ServerClock).today
  const [form] = useState(() => new KharchState(app, shopId))
  // Loads the categories for the picker. `void` keeps the promise from being returned, since React
  // takes what an effect returns as its cleanup.
  useEffect(() => void form.categories.load(), [form])
  const { saving, categories, headKey, mode } = form
  const { day } = form.entry.day
  // The checks stop at the first gap, so one notice shows at a time: category, then amount, then
  // description. An amount of 0 is refused like a missing one, and a description of blanks like an
  // empty one. A locked saving skips them and goes straight to `form.save`.
  const save = async () => {
    if (!saving.locked) {
      if (!headKey) return refuse('Category chuno')
      if (!form.rupees) return refuse('Sahi amount likho')
      if (!form.note.trim()) return refuse('Description likho (kis cheez ka kharcha)')
    }
    // Without success the dialog stays open with all that was entered.
    if (await form.save()) close(true)
  }
  const pickCategory = async () => {
    // The picker answers with the key of a category, which is what the form keeps; the field looks
    // the label up again by that key.
    const options = categories.heads.map(({ key, label }) => ({ value: key, label }))
    const chosen = await choose({ title: 'Category', options, selected: headKey })
    if (chosen) form.change({ headKey: chosen })
  }
  const pickMethod = async () => {
    const chosen = await choose<string>({ title: 'Payment', options: METHODS, selected: mode })
    if (chosen) form.change({ mode: chosen })
  }
  // Offers days from the start of 2020 up to today. The day goes through `form.entry.day`, unlike
  // the other values, which go through `form.change`.
  const pickDay = async () => {
    const chosen = await pickDate({ title: 'Date', min: '2020-01-01', max: today, initial: day })
    if (chosen) form.entry.day.choose(chosen)
  }
  return (
    <DialogFrame title="Add Expense">
      <SureFields of={form.entry}>
        <PickField
          label="Category"
          hint="Category"
          value={categories.heads.find(({ key }) => key === headKey)?.label}
          testId="expense-category"
          onTap={pickCategory}
        />
        <CustomTextField
          label="Amount"
          icon={<RupeeIcon />}
          keyboard="decimal"
          value={form.amount}
          testId="expense-amount"
          onChange={(amount) => form.change({ amount })}
        />
        <PickField
          label="Payment"
          hint="Payment"
          value={methodLabel(mode)}
          testId="expense-method"
          onTap={pickMethod}
        />
        <PickField label="Date" hint="Date" value={day} testId="expense-date" onTap={pickDay} />
        <CustomTextField
          label="Description"
          icon={<NotesIcon />}
          lines={3}
          value={form.note}
          testId="expense-description"
          onChange={(note) => form.change({ note })}
        />
      </SureFields>
      <SureButton
        of={saving}
        label="Add"
        failed="Save nahi hua"
        testId="expense-save"
        errorTestId="expense-error"
        onSave={save}
      />
      <CustomButton
        kind="text"
        label="Cancel"
        testId="expense-cancel"
        onTap={saving.state === 'saving' ? undefined : () => close()}
      />
    </DialogFrame>
  )
})
