/*
 * Shows one text field per row and keeps what is typed as text, by row id. On each render the
 * texts are read into numbers, which feed both the running sum and the button. The button calls
 * onDone only when each row could be read; otherwise the unreadable fields get an error and the
 * sheet stays as it is. The texts are the one source, so the numbers are never stored separately.
 */
import { type ReactNode, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { sumRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import styles from '#features/money/expenses/expenses.module.css'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SumLine } from '#kit/layout/SumLine.tsx'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'

interface Row {
  readonly id: string
  readonly label: string
  readonly icon?: ReactNode
}

interface Props {
  title: string
  subtitle?: string
  rows: readonly Row[]
  /** What stands in them at first, by row. */
  start?: Readonly<Record<string, number>> | undefined
  hint: string
  totalLabel: string
  total: (rupees: number) => string
  button: string
  /** With the amounts above 0, by row. */
  onDone: (amounts: ReadonlyMap<string, number>) => void
}

/** Several amounts below each other, with their sum. What is no amount has to be put right first. */
export function AmountSheet({ title, subtitle, rows, start = {}, hint, totalLabel, total, button, onDone }: Props) {
  // The starting amounts are turned into text once, when the sheet mounts. A later change of start
  // does not reach the fields, so it can't overwrite what has been typed.
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>(() =>
    Object.fromEntries(Object.entries(start).map(([id, amount]) => [id, String(amount)])),
  )
  const { validAmount } = useTexts(dayReportTexts)
  // Not from the first key on: "1," may become "1,250".
  const [isAsked, setAsked] = useState(false)
  // Keeps the order of rows, because the error of a field is looked up by its position. Text that
  // can't be read gives undefined, which is kept apart from 0.
  const amounts = rows.map(({ id }) => [id, readTypedRupees(typed[id] ?? '')] as const)
  // The default in the destructuring counts an unreadable row as 0, so the sum goes on showing
  // while someone is in the middle of typing.
  const sum = sumRupees(amounts.map(([, amount = 0]) => amount))
  const done = () => {
    setAsked(true)
    // All or nothing: with three rows of which one is unreadable, read has 2 entries against 3 and
    // onDone is not called. Zeros pass this check and are dropped only afterwards, so a row with 0
    // does not block the button but is missing from the map.
    const read = amounts.filter((row): row is [string, number] => row[1] !== undefined)
    if (read.length === amounts.length) onDone(new Map(read.filter(([, amount]) => amount > 0)))
  }
  return (
    <div className={shared.stack14}>
      <SheetHead title={title}>{subtitle && <p className={styles.soft}>{subtitle}</p>}</SheetHead>
      {rows.map(({ id, label, icon }, at) => (
        <div key={id} className={styles.row}>
          {icon && <IconBox icon={icon} />}
          <CustomTextField
            isBeside
            label={label}
            hint={hint}
            prefix="₹ "
            keyboard="decimal"
            filter="plainRupees"
            value={typed[id] ?? ''}
            error={isAsked && amounts[at]![1] === undefined ? validAmount : undefined}
            testId={`amount-${id}`}
            onChange={(text) => setTyped((before) => ({ ...before, [id]: text }))}
          />
        </div>
      ))}
      <SumLine label={totalLabel} amount={total(sum)} testId="amount-total" />
      <CustomButton accent="var(--blue)" label={button} minHeight={52} testId="amount-done" onTap={done} />
    </div>
  )
}
