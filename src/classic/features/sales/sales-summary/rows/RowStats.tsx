import type { ReactNode } from 'react'
import { isLowConfidence, isOversold, openDoubtFor } from '#classic/data/sales/sales/SalesSummaryItem.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { VisibleIcon } from '#kit/icons.ts'
import { cellOf, checkCell, type Stat } from '../sheets/checkCell.tsx'
import styles from './row.module.css'
import type { RowProps } from './SummaryRow.tsx'

/** With so many left it is time to order. */
const FEW = 20

/** Bottles before, sold and after, and the price of one. An eye marks what should be looked at. */
export function RowStats({ state, row }: RowProps) {
  const { openingStock, quantity, closingStock, mrp } = row
  const short = isOversold(row) ? quantity - openingStock : 0
  const figure = (stat: Stat, label: string, value: ReactNode, tone?: string) => {
    const isDoubtful = !state.isStored && (openDoubtFor(row, cellOf(stat)) || isLowConfidence(row, cellOf(stat)))
    const content = (
      <>
        <small>{label}</small>
        <b style={{ color: tone }}>
          {value}
          {isDoubtful && <VisibleIcon className={styles.eye} width={18} height={18} aria-hidden="true" />}
        </b>
      </>
    )
    return isDoubtful ? (
      <Tap
        className={styles.stat}
        aria-label={`${label}: check`}
        testId={`${row.key}-${stat}-check`}
        onTap={() => checkCell(state, row, stat)}
      >
        {content}
      </Tap>
    ) : (
      <span className={styles.stat}>{content}</span>
    )
  }
  return (
    <div className={styles.stats}>
      {figure('opening', 'OPENING', openingStock, openingStock <= FEW ? 'var(--orange-deep)' : 'var(--green-deep)')}
      {figure('sold', 'SOLD', quantity)}
      {short
        ? figure('closing', 'CLOSING', `short ${short}`, 'var(--red-deep)')
        : figure('closing', 'CLOSING', closingStock)}
      <span className={styles.stat}>
        <small>MRP</small>
        <b>₹{Math.round(mrp)}</b>
      </span>
    </div>
  )
}
