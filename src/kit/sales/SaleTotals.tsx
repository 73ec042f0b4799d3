import { formatSignedRupees } from '#core/money/amountText.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './SaleTotals.module.css'

interface Line {
  readonly quantity: number
  /** In rupees; below zero for what came back. */
  readonly amount: number
}

/** What the lines above it come to. `chosen`: they are those that the user has marked. */
export function SaleTotals({ lines, chosen }: { lines: readonly Line[]; chosen?: boolean }) {
  const { quantity } = useTexts(salesTexts)
  const sumOf = (key: keyof Line) => lines.reduce((sum, line) => sum + line[key], 0)
  const amount = formatSignedRupees(sumOf('amount'))
  return (
    <p className={styles.totals} data-chosen={chosen || undefined}>
      <span>
        {quantity}: {sumOf('quantity')}
      </span>
      <b data-testid={chosen ? 'sales-selection-total' : undefined}>{amount}</b>
    </p>
  )
}
