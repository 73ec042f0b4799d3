import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { ExpenseCategory } from '#data/money/expenses/ExpenseCategory.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { expenseSave, writeExpense } from '#data/money/expenses/writeExpense.ts'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { NotesIcon, RupeeIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { METHODS, methodLabel } from './paymentMethods.ts'

/** How long the notices of these pages stay. */
export const NOTICE_MS = 4000

interface Given {
  readonly shopId: string
  readonly categories: readonly ExpenseCategory[]
}

interface Typed {
  readonly shopId: string
  readonly category?: ExpenseCategory
  readonly amount: string
  readonly description: string
  readonly method: string
}

/** Answers true once the expense is in the books. */
export const addExpense = (given: Given): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: 'Add Expense' },
    content: (close) => <AddExpenseDialog {...given} close={close} />,
  })

const refuse = (why: string) => SnackbarHelper.showError(why, NOTICE_MS)

const AddExpenseDialog = observer(function AddExpenseDialog({
  shopId,
  categories,
  close,
}: Given & { close: (isWritten?: true) => void }) {
  const app = useApp()
  const heads = useTexts(expenseTexts)
  const today = app.get(ServerClock).today
  const [entryDay] = useState(() => new FormDay(app).begin())
  const { day } = entryDay
  const [sure] = useState(() => expenseSave(app, 'older-expense'))
  const { saving } = sure
  const [typed, setTyped] = useState<Typed>({ shopId, amount: '', description: '', method: 'cash' })
  const work = useWork(() => ({ ...typed }))
  const type = (fields: Partial<Typed>) => setTyped((before) => ({ ...before, ...fields }))
  const { category, method } = typed
  useWhileOpen(() => {
    // What was on its way when the app ended.
    void sure.bringBack().then((sent) => {
      if (!sent) return
      entryDay.choose(sent.day)
      setTyped({ ...sent, amount: `${sent.amount}`, method: sent.paymentMethod })
    })
  })
  useAskWhetherAnother(saving, close)
  const save = async () => {
    const amount = readTypedRupees(typed.amount)
    const description = typed.description.trim()
    if (!category) return refuse('Category chuno')
    if (!amount) return refuse('Sahi amount likho')
    if (!description) return refuse('Description likho (kis cheez ka kharcha)')
    const expense = {
      category,
      shopId: typed.shopId,
      amount,
      description,
      paymentMethod: method,
      day: () => entryDay.day,
    }
    if ((await writeExpense(app, sure, expense)) === 'saved') close(true)
  }
  const pickCategory = async () => {
    const options = categories.map((one) => ({ value: one, label: headNameFor(one.name, heads) }))
    const chosen = await choose({ title: 'Category', options, ...(category && { selected: category }) })
    if (chosen) type({ category: chosen })
  }
  const pickMethod = async () => {
    const chosen = await choose<string>({ title: 'Payment', options: METHODS, selected: method })
    if (chosen) type({ method: chosen })
  }
  const pickDay = async () => {
    const chosen = await pickDate({ title: 'Date', min: '2020-01-01', max: today, initial: day })
    if (chosen) entryDay.choose(chosen)
  }
  return (
    <DialogFrame title="Add Expense">
      <SureFields of={saving} work={work}>
        <PickField
          label="Category"
          hint="Category"
          value={category && headNameFor(category.name, heads)}
          testId="expense-category"
          onTap={pickCategory}
        />
        <CustomTextField
          label="Amount"
          icon={<RupeeIcon />}
          keyboard="decimal"
          value={typed.amount}
          testId="expense-amount"
          onChange={(amount) => type({ amount })}
        />
        <PickField
          label="Payment"
          hint="Payment"
          value={methodLabel(method)}
          testId="expense-method"
          onTap={pickMethod}
        />
        <PickField label="Date" hint="Date" value={day} testId="expense-date" onTap={pickDay} />
        <CustomTextField
          label="Description"
          icon={<NotesIcon />}
          lines={3}
          value={typed.description}
          testId="expense-description"
          onChange={(description) => type({ description })}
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
