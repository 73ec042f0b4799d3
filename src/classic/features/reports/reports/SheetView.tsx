/*
 * Draws a register as a grid with a name, one column for each day and a total. SheetView works out
 * the columns' colours once and sets them on the sheet as custom properties, from which its rows
 * inherit. The rows go through a Virtualizer, and a Row makes elements just for days with bottles.
 * Columns and sums are matched by position: sums.qty[at] belongs to columns[at], so both have to
 * be in the same order.
 */
import { type CSSProperties, memo, useRef } from 'react'
import { Virtualizer } from 'virtua'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import type { DayColumn, SheetRow } from './registerSheet.ts'
import styles from './sheet.module.css'

interface Props {
  rows: readonly SheetRow[]
  columns: readonly DayColumn[]
  showAmount: boolean
}

/**
 * The height assumed for a row, and for the head above the rows.
 */
const ROW_PX = 37
/** By kind of row, the colours of its columns. The names are those of the style sheet. */
const TINTS: Readonly<Record<string, Partial<Record<DayColumn['tint'], string>>>> = {
  '--product': { today: 'today', sunday: 'sunday', even: 'even' },
  '--striped': { today: 'today', sunday: 'sunday', even: 'even-striped', odd: 'stripe' },
  '--subtotal': { today: 'subtotal-today' },
  '--total': { today: 'total-today' },
}

/** Most cells are empty. Their colours are painted once for the whole row, or thousands of elements had to scroll. */
const tintsOf = (columns: readonly DayColumn[]) =>
  Object.fromEntries(
    Object.entries(TINTS).map(([kind, tints]) => {
      // Two positions for one colour give hard edges instead of a blend. An even day at index 2 in
      // a product row becomes var(--tint-even) from 2 to 3 day widths. A tint that the kind of row
      // doesn't list stays transparent.
      const stops = columns.map(({ tint }, at) => {
        const name = tints[tint]
        return `${name ? `var(--tint-${name})` : 'transparent'} calc(var(--day) * ${at}) calc(var(--day) * ${at + 1})`
      })
      // The kind is itself the name of a custom property, so the result can be spread straight
      // into the sheet's style.
      return [kind, `linear-gradient(to right, ${stops.join(', ')})`]
    }),
  )

/** A register on paper: the names stay in their place while the days move past them. */
export function SheetView({ rows, columns, showAmount }: Props) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  // One text holds the names of the weekdays, parted by single blanks. A translation must keep
  // their order, and no name may contain a blank, or the days shift.
  const weekdays = t.weekdays.split(' ')
  const place = useRef<HTMLDivElement>(null)
  return (
    <div ref={place} className={styles.scroll} data-testid="register-sheet">
      <div
        className={styles.sheet}
        data-amounts={showAmount || undefined}
        style={{ '--days': columns.length, ...tintsOf(columns) } as CSSProperties}
      >
        <div className={styles.head}>
          <span className={styles.label}>{t.brandAndSize}</span>
          {columns.map(({ day, weekday, tint }) => (
            <span key={day} data-tint={tint}>
              <b>{day}</b>
              <small>{weekday !== undefined && weekdays[weekday]}</small>
            </span>
          ))}
          <span className={styles.total}>{older.total}</span>
        </div>
        <Virtualizer scrollRef={place} startMargin={ROW_PX} itemSize={ROW_PX} data={rows}>
          {(row, at) => <Row key={at} row={row} columns={columns} showAmount={showAmount} />}
        </Virtualizer>
      </div>
    </div>
  )
}

/**
 * Row is memoised and compares these by reference. Columns and rows that are made anew at each
 * drawing would redraw the visible rows each time.
 */
type RowProps = Omit<Props, 'rows'> & { row: SheetRow }

/** One element for names and days: in two, they would grow apart with larger letters. */
const Row = memo(function Row({ row: { kind, label, size, sums }, columns, showAmount }: RowProps) {
  const t = useTexts(reportTexts)
  const kinds = useTexts(goodsKindTexts)
  // Bands and subtotals are labelled with a kind of goods, which has a translated name; other
  // labels are shown as they come.
  const name = kind === 'band' || kind === 'subtotal' ? goodsKindName(kinds, label) : label
  return (
    <div className={styles.row} data-kind={kind}>
      <span className={styles.label}>
        <span>
          {kind === 'subtotal' ? t.subtotalOf(name) : kind === 'total' ? t.dayTotal : name}
          {size !== undefined && `\n${sizeLabel(size)}`}
        </span>
      </span>
      {sums &&
        columns.map(({ day }, at) => {
          // A day without bottles gets no element, even when amounts are shown. The others
          // therefore name their column: index 0 goes to column 2, after the names. A negative
          // count is shown, but not marked as sold.
          const bottles = sums.qty[at] ?? 0
          return (
            bottles !== 0 && (
              <span key={day} data-day={day} data-sold={bottles >= 1 || undefined} style={{ gridColumn: at + 2 }}>
                {showAmount ? formatWholeRupees(sums.amount[at] ?? 0) : bottles}
              </span>
            )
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
  // For a product, an amount below 0 is left blank as well, while a quantity of −2 is printed.
  // Subtotals and totals show even their 0.
  if (showAmount) return isProduct && totalAmount <= 0 ? '' : formatWholeRupees(totalAmount)
  return isProduct && totalQty === 0 ? '' : totalQty
}
