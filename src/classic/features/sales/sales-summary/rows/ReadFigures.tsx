import { observer } from 'mobx-react-lite'
import { isLowConfidence } from '#classic/data/sales/sales/SalesSummaryItem.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { LessIcon, OpenIcon, TickedLinesIcon } from '#kit/icons.ts'
import styles from './row.module.css'
import type { RowProps } from './SummaryRow.tsx'

/** What the server has read from the page, before anybody corrected it. */
export const ReadFigures = observer(function ReadFigures({ state, row, at }: RowProps & { at: number }) {
  const { originalAiQuantity, originalAiRate, originalAiAmount, originalAiOpening, originalAiClosing } = row
  if (originalAiQuantity === 0 && originalAiRate <= 0 && !originalAiOpening) return null
  const toggle = () => state.toggle(row.key)
  const testId = `summary-read-${at}`
  if (!state.opened.has(row.key)) {
    return (
      <Tap className={styles.view} aria-expanded={false} testId={testId} onTap={toggle}>
        <TickedLinesIcon width={16} height={16} aria-hidden="true" />
        View AI extraction
        <OpenIcon width={18} height={18} aria-hidden="true" />
      </Tap>
    )
  }
  const cell = (label: string, value: string | number, key: string) => (
    <span className={styles.stat} data-low={isLowConfidence(row, key) || undefined}>
      <small>{label}</small>
      {value}
    </span>
  )
  return (
    <Tap className={styles.read} aria-expanded testId={testId} onTap={toggle}>
      {cell('Qty', originalAiQuantity, 'sale')}
      {cell('Rate', `₹${Math.round(originalAiRate)}`, 'rate')}
      {cell('Amount', `₹${Math.round(originalAiAmount)}`, 'amount')}
      {originalAiOpening !== undefined && cell('Open', originalAiOpening, 'opening')}
      {originalAiClosing !== undefined && cell('Close', originalAiClosing, 'closing')}
      <LessIcon width={18} height={18} aria-hidden="true" />
    </Tap>
  )
})
