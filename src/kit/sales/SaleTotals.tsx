import { formatSignedRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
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
  const amount = formatSignedRupees(sumRupees(lines.map((line) => line.amount)))
  return (
    <p className={styles.totals} data-chosen={chosen || undefined}>
      <span>
        {quantity}: {bottlesOf(lines)}
      </span>
      <b data-testid={chosen ? 'sales-selection-total' : undefined}>{amount}</b>
    </p>
  )
}
