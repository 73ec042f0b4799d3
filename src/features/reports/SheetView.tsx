/*
 * Draws a register as a wide table: a head with the days, then one row for each brand or size, and
 * a total at the end. Rows and head are given the same columns, and a row's figures are matched to
 * them by position. Virtualizer draws the rows near the visible part, so a long register stays
 * quick to scroll.
 */
import { type CSSProperties, memo, useRef } from 'react'
import { Virtualizer } from 'virtua'
import { formatRupees } from '#core/money/rupees.ts'
import type { DayColumn, SheetRow } from './registerSheet.ts'
import styles from './sheet.module.css'

interface Props {
  rows: readonly SheetRow[]
  columns: readonly DayColumn[]
  showAmount: boolean
}

/**
 * Stands for the height of the head, as startMargin, and of a row: the row at index 10 is expected
 * 37 + 10 × 37 = 407 px down. A change of height in the styles has to be made here too.
 */
const ROW_PX = 37
const amountText = (rupees: number) => formatRupees(rupees, { paise: 'rounded' })

/** A register on paper: the names stay in their place while the days move past them. */
export function SheetView({ rows, columns, showAmount }: Props) {
  // Head and rows share this one scroller, which Virtualizer watches to know which rows to draw.
  const place = useRef<HTMLDivElement>(null)
  return (
    <div ref={place} className={styles.scroll} data-testid="register-sheet">
      <div
        className={styles.sheet}
        data-amounts={showAmount || undefined}
        style={{ '--days': columns.length } as CSSProperties}
      >
        <div className={styles.head}>
          <span className={styles.label}>Brand / Size</span>
          {columns.map(({ day, letter, tint }) => (
            <span key={day} data-tint={tint}>
              <b>{day}</b>
              <small>{letter}</small>
            </span>
          ))}
          <span className={styles.total}>Total</span>
        </div>
        <Virtualizer scrollRef={place} startMargin={ROW_PX} itemSize={ROW_PX}>
          {rows.map((row, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place
            <Row key={at} row={row} columns={columns} showAmount={showAmount} />
          ))}
        </Virtualizer>
      </div>
    </div>
  )
}

/**
 * A row gets the same columns and showAmount as the sheet; memo skips it while these and its row
 * stay the same objects.
 */
type RowProps = Omit<Props, 'rows'> & { row: SheetRow }

/** One element for names and days: in two, they would grow apart with larger letters. */
const Row = memo(function Row({ row: { kind, label, size, sums }, columns, showAmount }: RowProps) {
  return (
    <div className={styles.row} data-kind={kind}>
      <span className={styles.label}>
        <span>
          {label}
          {size !== undefined && `\n${size}`}
        </span>
      </span>
      {sums &&
        columns.map(({ day, tint }, at) => {
          // A missing entry counts as 0 and leaves the cell blank, also when amounts are shown:
          // the bottles decide, not the rupees.
          const bottles = sums.qty[at] ?? 0
          return (
            <span key={day} data-tint={tint} data-sold={bottles >= 1 || undefined}>
              {bottles === 0 ? '' : showAmount ? amountText(sums.amount[at] ?? 0) : bottles}
            </span>
          )
        })}
      {sums && (
        <span className={styles.total}>{totalText(sums, showAmount, kind === 'product' || kind === 'striped')}</span>
      )}
    </div>
  )
})

/** A product that wasn't sold has none; sums always have one. */
function totalText({ totalQty, totalAmount }: NonNullable<SheetRow['sums']>, showAmount: boolean, isProduct: boolean) {
  // With amounts on, a product totalling 0 gives a blank, while a sum row of 0 still gets its
  // formatted zero.
  if (showAmount) return isProduct && totalAmount <= 0 ? '' : amountText(totalAmount)
  return isProduct && totalQty === 0 ? '' : totalQty
}
