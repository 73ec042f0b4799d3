/*
 * Shows the figures of the reading beneath a row, either folded into a button or spread out in
 * cells. Which of the two is drawn depends on `state.opened`, and a tap on either one toggles it.
 * The figures come from the row's originalAi fields, so they can be set against the current ones.
 */
import { observer } from 'mobx-react-lite'
import { formatExactRupees } from '#core/money/rupees.ts'
import { isLowConfidence } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { LessIcon, OpenIcon, TickedLinesIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { salesSummaryTexts } from '../texts/index.ts'
import styles from './row.module.css'
import type { RowProps } from './SummaryRow.tsx'

/** What the server has read from the page, before anybody corrected it. */
export const ReadFigures = observer(function ReadFigures({ state, row, at }: RowProps & { at: number }) {
  const t = useTexts(salesSummaryTexts)
  const words = useTexts(olderTexts)
  const { originalAiQuantity, originalAiRate, originalAiAmount, originalAiOpening, originalAiClosing } = row
  // With no quantity, no rate and no opening stock there is nothing to show. An opening stock of 0
  // counts as none here, but one of 12 is enough to keep the button even if the other two are 0.
  if (originalAiQuantity === 0 && originalAiRate <= 0 && !originalAiOpening) return null
  // Kept by the row's key and not by `at`, which changes when rows are moved.
  const toggle = () => state.toggle(row.key)
  const testId = `summary-read-${at}`
  if (!state.opened.has(row.key)) {
    return (
      <Tap className={styles.view} aria-expanded={false} testId={testId} onTap={toggle}>
        <TickedLinesIcon width={16} />
        {t.viewReading}
        <OpenIcon width={18} />
      </Tap>
    )
  }
  // `key` is the name isLowConfidence knows the cell by, not the translated label. Undefined
  // leaves `data-low` off altogether, whereas React would write false out as "false" and a
  // selector for the bare attribute would still match.
  const cell = (label: string, value: string | number, key: string) => (
    <span className={styles.stat} data-low={isLowConfidence(row, key) || undefined}>
      <small>{label}</small>
      {value}
    </span>
  )
  return (
    <Tap className={styles.read} aria-expanded testId={testId} onTap={toggle}>
      {cell(words.qty, originalAiQuantity, 'sale')}
      {cell(words.rate, formatExactRupees(originalAiRate), 'rate')}
      {cell(words.amount, formatExactRupees(originalAiAmount), 'amount')}
      {originalAiOpening !== undefined && cell(t.open, originalAiOpening, 'opening')}
      {originalAiClosing !== undefined && cell(t.close, originalAiClosing, 'closing')}
      <LessIcon width={18} />
    </Tap>
  )
})
