/*
 * Shows a sheet with one amount field per row, adds the amounts up while the user types, and hands
 * them over by row when the button is tapped. The fields keep their text as typed; the numbers are
 * worked out from it on every render, so the sum and the result can't drift apart from what is
 * shown.
 */
import { type ReactNode, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import styles from '#features/money/expenses/expenses.module.css'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SumLine } from '#kit/layout/SumLine.tsx'

/**
 * The id links a row to its start value, its typed text and its amount in the result, so it has to
 * be unique within the sheet.
 */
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
  /**
   * Makes the text of the sum, so the caller decides on its format.
   */
  total: (rupees: number) => string
  button: string
  /** With the amounts above 0, by row. */
  onDone: (amounts: ReadonlyMap<string, number>) => void
}

/** What can't be read counts as nothing. */
const amountIn = (text = '') => Number(text.trim()) || 0

/** Several amounts below each other, with their sum. */
export function AmountSheet({ title, subtitle, rows, start = {}, hint, totalLabel, total, button, onDone }: Props) {
  // `start` is read on the first render only. A later change of it doesn't overwrite what the user
  // has typed.
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>(() =>
    Object.fromEntries(Object.entries(start).map(([id, amount]) => [id, String(amount)])),
  )
  // Goes by the rows: a start value whose id has no row counts neither in the sum nor in the
  // result. A row nobody has touched counts as 0.
  const amounts = rows.map(({ id }) => [id, amountIn(typed[id])] as const)
  const sum = amounts.reduce((all, [, amount]) => all + amount, 0)
  return (
    <div className={styles.sheet}>
      <SheetHead title={title}>{subtitle && <p className={styles.soft}>{subtitle}</p>}</SheetHead>
      {rows.map(({ id, label, icon }) => (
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
            testId={`amount-${id}`}
            onChange={(text) => setTyped((before) => ({ ...before, [id]: text }))}
          />
        </div>
      ))}
      <SumLine label={totalLabel} amount={total(sum)} testId="amount-total" />
      <Button
        look="older"
        accent="var(--blue)"
        label={button}
        minHeight={52}
        testId="amount-done"
        onTap={() => onDone(new Map(amounts.filter(([, amount]) => amount > 0)))}
      />
    </div>
  )
}
