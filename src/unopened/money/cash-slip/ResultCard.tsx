/*
 * Shows a saved slip's figures in one card, each passed through the same rupee formatter, with the
 * difference coloured by whether it comes to nothing.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { CashSlip } from '#unopened/money/cash/slip/CashSlipService.ts'
import styles from './cashSlip.module.css'

/**
 * Only a missing amount becomes a dash; 0 is printed as an amount.
 */
export const rupees = (amount: number | undefined): string =>
  amount === undefined ? '—' : formatRupees(amount, { sign: '₹ ', paise: 'upToTwo' })

/**
 * Less than half a paisa counts as even, so rounding left over from sums doesn't turn it red:
 * 0.004 is green, 0.01 and -0.01 are red.
 */
const toneOf = (difference: number | undefined): string =>
  difference === undefined ? 'var(--ink-soft)' : Math.abs(difference) < 0.005 ? 'var(--green-deep)' : 'var(--red-deep)'

/** The saved slip beside the books of the day. */
export function ResultCard({ slip }: { slip: CashSlip }) {
  const t = useTexts(cashTexts)
  // A beer of 0 still gets its row, since only undefined hides it; an empty note gets none.
  const { version, slipTotal, bookTotal, difference, beer, note } = slip
  return (
    <Card pad={14} testId="slip-result">
      <h2 className={styles.title}>
        {t.slipSaved} · v{version}
      </h2>
      <KeyValue label={t.slipTotal} value={rupees(slipTotal)} strong />
      <KeyValue label={t.inTheBooks} value={bookTotal === undefined ? t.notInTheBooks : rupees(bookTotal)} strong />
      <KeyValue label={t.difference} value={rupees(difference)} strong tone={toneOf(difference)} />
      {beer !== undefined && <KeyValue label={t.beer} value={rupees(beer)} strong />}
      {note && <p className={styles.note}>{note}</p>}
    </Card>
  )
}
