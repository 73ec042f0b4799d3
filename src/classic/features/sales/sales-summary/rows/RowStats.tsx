/*
 * Lays out a row's figures as small labelled cells, and makes those in doubt tappable. Doubt is
 * judged on the row itself, but a shortage on the row as `state.onItsShelf` gives it. A tap on a
 * doubtful cell hands the state, the row and the name of the figure to checkCell.
 */
import { formatExactRupees } from '#core/money/rupees.ts'
import { isLowConfidence, isOversold, openDoubtFor } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { VisibleIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { cellOf, checkCell, type Stat } from '../sheets/checkCell.tsx'
import { salesSummaryTexts } from '../texts/index.ts'
import styles from './row.module.css'
import type { RowProps } from './SummaryRow.tsx'

/** With so many left it is time to order. */
const FEW = 20

/** Bottles before, sold and after, and the price of one. An eye marks what should be looked at. */
export function RowStats({ state, row }: RowProps) {
  const app = useApp()
  const t = useTexts(salesSummaryTexts)
  const { openingStock, quantity, leakage, closingStock, mrp } = row
  const shelf = state.onItsShelf(row)
  // With 10 sold, 2 broken and 9 on the shelf, 3 are short. 0 stands for "not oversold", and the
  // choice of the closing cell below relies on that.
  const short = isOversold(shelf) ? quantity + leakage - shelf.openingStock : 0
  const figure = (stat: Stat, label: string, value: string | number, tone?: string) => {
    // A stored sale shows no eye, whatever its rows say. cellOf turns the figure's name into the
    // one the doubt checks use.
    const isDoubtful = !state.isStored && (openDoubtFor(row, cellOf(stat)) || isLowConfidence(row, cellOf(stat)))
    const content = (
      <>
        <small>{label}</small>{' '}
        <b style={{ color: tone }}>
          {value}
          {isDoubtful && <VisibleIcon className={styles.eye} width={18} />}
        </b>
      </>
    )
    // The aria-label takes the place of the content for screen readers, so it has to repeat both
    // label and value.
    return isDoubtful ? (
      <Tap
        className={styles.stat}
        aria-label={t.checkFigure(`${label} ${value}`)}
        testId={`${row.key}-${stat}-check`}
        onTap={() => checkCell(app, state, row, stat)}
      >
        {content}
      </Tap>
    ) : (
      <span className={styles.stat}>{content}</span>
    )
  }
  // The limit is inclusive: 20 bottles are orange, 21 are green. An oversold row shows how many
  // are short in place of its closing stock. The price doesn't go through `figure` and so gets no
  // eye.
  return (
    <div className={styles.stats}>
      {figure(
        'opening',
        t.openingColumn,
        openingStock,
        openingStock <= FEW ? 'var(--orange-deep)' : 'var(--green-deep)',
      )}
      {figure('sold', t.soldColumn, quantity)}
      {short
        ? figure('closing', t.closingColumn, t.short(short), 'var(--red-deep)')
        : figure('closing', t.closingColumn, closingStock)}
      <span className={styles.stat}>
        <small>MRP</small>
        <b>{formatExactRupees(mrp)}</b>
      </span>
    </div>
  )
}
