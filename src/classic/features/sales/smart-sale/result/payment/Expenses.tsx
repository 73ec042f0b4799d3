/*
 * Lets somebody enter and remove the expenses paid that day. The entry being typed lives in
 * state.typedExpense, shared by the heading chips and the two fields, and state.addExpense turns
 * it into a line or says what is wrong. Lines already added are read from state.payment, which
 * also decides which headings are still offered as chips.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { expenseName, headingName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckIcon, PlusIcon } from '#kit/icons.ts'
import { useStill } from '#kit/touch/useStill.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import { ExpenseIcon } from './ExpenseIcon.tsx'
import styles from './payment.module.css'

/** What was paid out of the till that day. */
export const Expenses = observer(function Expenses({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { amount: amountLabel } = useTexts(olderTexts)
  // Kept in the state and not in the component, so that a chip can fill in the name and addExpense
  // can be called without arguments.
  const { name, amount } = state.typedExpense
  const amountField = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  const { expenses } = state.payment
  const isStill = useStill(expenses.map(({ header_name, amount }) => `${header_name} ${amount}`))
  // Chips are offered for the active headings only, but the names of lines already added are
  // looked up among all the headers.
  const { headers, activeHeaders } = useApp().get(ExpenseHeaderProvider)
  const names = useTexts(headingTexts)
  // Compared in lower case on both sides, so "Transport" and "transport" are one heading. A
  // heading found here is shown as a ticked tag, which can't be tapped.
  const added = new Set(expenses.map(({ header_name }) => header_name.toLowerCase()))
  const add = () => {
    // A returned text is the reason nothing was added, and is shown as an error. The plus button
    // and submitting the amount both come through here.
    const wrong = state.addExpense()
    if (wrong) SnackbarHelper.showError(wrong)
  }
  return (
    <section className={styles.expenses}>
      <h2>
        {t.expenses}{' '}
        {expenses.length > 0 && <Tag tone="bad" label={formatExactRupees(state.expenses)} testId="expenses-total" />}
      </h2>
      <div className={styles.names}>
        {activeHeaders.map((header) => {
          // The same label is shown, typed into the name and compared with it, so writing it out
          // by hand selects the chip as well.
          const label = headingName(names, header)
          return added.has(header.name.toLowerCase()) ? (
            <Tag key={header.id} label={label} tone="good" icon={<CheckIcon />} />
          ) : (
            <Chip
              key={header.id}
              label={label}
              mark={<ExpenseIcon id={header.id} />}
              selected={name === label}
              onTap={() => {
                state.typeExpense({ name: label })
                // The name is settled by the tap, so typing can go straight on with the amount.
                amountField.current?.focus()
              }}
            />
          )
        })}
      </div>
      {expenses.map(({ header_name, amount }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same may be paid twice, and no line moves
        <p key={at} className={styles.expense}>
          <span>{expenseName(names, headers, header_name)}</span>
          <b>{formatExactRupees(amount)}</b>
          <IconButton
            label={t.removeNamed(expenseName(names, headers, header_name))}
            icon={<CancelledIcon width={22} />}
            haptic="light"
            onTap={isStill ? () => state.removeExpense(at) : undefined}
          />
        </p>
      ))}
      <div className={styles.add}>
        <CustomTextField
          label={t.expenseName}
          isLabelHidden
          value={name}
          testId="expense-name"
          onChange={(name) => state.typeExpense({ name })}
        />
        <AmountField
          ref={amountField}
          label={amountLabel}
          isLabelHidden
          hint="0"
          value={amount}
          testId="expense-amount"
          onChange={(amount) => state.typeExpense({ amount })}
          onSubmit={add}
        />
        <IconButton
          label={t.addExpense}
          icon={<PlusIcon width={26} />}
          haptic="light"
          testId="expense-add"
          onTap={add}
        />
      </div>
    </section>
  )
})
