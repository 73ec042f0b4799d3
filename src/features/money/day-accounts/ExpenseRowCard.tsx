/*
 * Edits one expense of the report: its purpose, its amount and the method of payment. Purpose and
 * amount are fields of the row that take typing directly, while a change of method or the removal
 * of the row goes through `state.fields`, which owns the rows. The method is picked from a sheet.
 * Errors appear under the fields as the form finds them.
 */
import { observer } from 'mobx-react-lite'
import { EXPENSE_METHODS, type ExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'
import { LONGEST_PURPOSE } from '#data/money/day-reports/declProblems.ts'
import { declErrorText } from '#data/money/day-reports/declTexts.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AmountInput } from './AmountInput.tsx'
import type { DayReportState } from './DayReportState.ts'
import styles from './dayAccounts.module.css'
import type { ExpenseRow } from './ReportFields.ts'
import { useExpenseMethods } from './useExpenseMethods.ts'

/** What was spent, for what, and how it was paid. */
export const ExpenseRowCard = observer(function ExpenseRowCard(props: {
  state: DayReportState
  row: ExpenseRow
  /**
   * Serves the test ids only. Changes name the row object itself, so they reach the right expense
   * even if its position has shifted meanwhile.
   */
  index: number
}) {
  const { state, row, index } = props
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(dayReportTexts)
  const methods = useExpenseMethods()
  // While this is false the remove button has no handler, and a tap on it removes nothing.
  const isStill = useIsStill()
  const { purpose } = row
  const pickMethod = async () => {
    // The labels come from the same record that words the current method in the field below, so
    // sheet and field can't differ. Each test id adds the value to that of the field, which keeps
    // the options apart.
    const options = EXPENSE_METHODS.map((value) => ({
      value,
      label: methods[value],
      testId: `v2-hisaab-expense-method-${index}-${value}`,
    }))
    // Waits until the sheet is done with; the row's present method is marked in it.
    const method = await choose<ExpenseMethod>({ as: 'sheet', title: t.paidWith, options, selected: row.method })
    // Without a choice the row keeps the method it had.
    if (method) state.fields.setMethod(row, method)
  }
  return (
    <div className={styles.expense} data-testid={`v2-hisaab-expense-${index}`}>
      <Tap
        className={styles.remove}
        aria-label={t.removeExpense}
        testId={`v2-hisaab-expense-remove-${index}`}
        onTap={isStill ? () => state.fields.removeRow(row) : undefined}
      >
        <CloseIcon width={22} />
      </Tap>
      <V2Field
        label={t.whatFor}
        maxLength={LONGEST_PURPOSE}
        value={purpose.text}
        error={purpose.error && declErrorText(bhasha, purpose.error)}
        testId={`v2-hisaab-expense-purpose-${index}`}
        onChange={purpose.type}
      />
      <div className={styles.paid}>
        <PickField
          label={t.paidWith}
          hint=""
          value={methods[row.method]}
          testId={`v2-hisaab-expense-method-${index}`}
          onTap={pickMethod}
        />
        <AmountInput isAlone label={t.amount} of={row.amount} testId={`v2-hisaab-expense-amount-${index}`} />
      </div>
    </div>
  )
})
