/*
 * Lays the goods of a page out as numbered lines in two tables. PurchaTables orders and pads the
 * lines, draws the first twenty itself and gives the rest to Others, which draws them through a
 * Virtualizer. Both tables scroll in one element, so Others has to measure where its own begins in
 * it. Head, Row and the cells function are shared, which keeps the two alike.
 */
import {
  type CSSProperties,
  type ReactElement,
  type RefObject,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { type CustomItemComponentProps, Virtualizer } from 'virtua'
import type { PurchaReportItem, PurchaReportPage } from '#data/stock/printed-registers/PurchaReport.ts'
import { inOrder, itemLabel, itemsOf } from '#data/stock/printed-registers/purchaItems.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './purcha.module.css'

/**
 * Lines in the left table, and also the step by which the whole sheet grows.
 */
const ROWS = 20
/** With less, no brand could be read. */
const NARROWEST_PX = 300
/** A line is so high unless its brand needs two. */
const ROW_PX = 33

interface Props {
  page: PurchaReportPage
  stockManage: boolean
}

interface Line {
  readonly number: number
  readonly item: PurchaReportItem | undefined
}

/** A sheet of the register: twenty lines on the left, the others on the right; on a phone below. */
export function PurchaTables({ page, stockManage }: Props) {
  // Kept for as long as the page is the same, so switching the quantities on or off doesn't order
  // thousands of goods again.
  const items = useMemo(() => inOrder(itemsOf(page)), [page])
  // At least two blocks of twenty, the last filled up with blank lines. No items give 40 lines; 45
  // items give 3 blocks, so 60 lines: 20 on the left and 40 on the right.
  const length = Math.max(2, Math.ceil(items.length / ROWS)) * ROWS
  const lines = Array.from({ length }, (_, at): Line => ({ number: at + 1, item: items[at] }))
  const place = useRef<HTMLDivElement>(null)
  const cells = (line: Line) => <Cells key={line.number} line={line} stockManage={stockManage} />
  return (
    <div ref={place} className={styles.scroll} data-testid="purcha-sheet">
      <SideBySide min={NARROWEST_PX}>
        <table className={styles.table}>
          <Head />
          <tbody>
            {lines.slice(0, ROWS).map((line, at) => (
              <Row key={line.number} index={at}>
                {cells(line)}
              </Row>
            ))}
          </tbody>
        </table>
        <Others lines={lines.slice(ROWS)} place={place} cells={cells} />
      </SideBySide>
    </div>
  )
}

interface OthersProps {
  lines: readonly Line[]
  place: RefObject<HTMLDivElement | null>
  cells: (line: Line) => ReactElement
}

/** A shop may have thousands of goods of one size: only the lines in view are drawn. */
function Others({ lines, place, cells }: OthersProps) {
  const start = useRef<HTMLDivElement>(null)
  const [above, setAbove] = useState<number>()
  // The observer also reports once when it starts to watch, which gives the first measurement.
  // Until then the Virtualizer isn't drawn, as it would reckon from a wrong start.
  useLayoutEffect(() => {
    const line = start.current!
    // It has no height, and so tells of another width alone: then the tables may stand side by side.
    const watcher = new ResizeObserver(() => {
      // Both tops are relative to the window, so what is already scrolled is added back. With tops
      // of 100 and 500 and 260 scrolled, the table begins at 660, wherever the reader is.
      const [top, begin] = [place.current!, line].map((one) => one.getBoundingClientRect().top)
      setAbove(Math.round(begin! - top! + place.current!.scrollTop))
    })
    watcher.observe(line)
    return () => watcher.disconnect()
  }, [place])
  // The lines begin below the table's head, which counts as one more line: a table that starts at
  // 0 has a margin of 33.
  return (
    <div>
      <div ref={start} />
      <table className={styles.table}>
        <Head />
        {above !== undefined && (
          <Virtualizer
            as="tbody"
            item={Row}
            scrollRef={place}
            startMargin={above + ROW_PX}
            itemSize={ROW_PX}
            data={lines}
          >
            {cells}
          </Virtualizer>
        )}
      </table>
    </div>
  )
}

function Head() {
  const t = useTexts(reportTexts)
  return (
    <thead>
      <tr>
        <th>{t.rowNumber}</th>
        <th>{t.brandAndMrp}</th>
        <th>{t.columnOpen}</th>
        <th>{t.columnSale}</th>
        <th>{t.columnClose}</th>
      </tr>
    </thead>
  )
}

const Row = ({
  ref,
  style,
  index,
  children,
}: Pick<CustomItemComponentProps, 'ref' | 'index' | 'children'> & { style?: CSSProperties }) => (
  <tr ref={ref} style={{ ...style, visibility: undefined }} data-even={index % 2 === 1 || undefined}>
    {children}
  </tr>
)

/**
 * A bare 0 would be printed by React, so zeros become blanks. Sales are shown even with quantities
 * hidden; the mark for sold goods needs at least 1.
 */
const Cells = ({ line: { number, item }, stockManage }: { line: Line; stockManage: boolean }) => (
  <>
    <td>{number}</td>
    <td data-testid={item && `purcha-line-${item.productId}`}>
      {item && (
        <span className={styles.brand} data-lines="2">
          {brandText(item)}
        </span>
      )}
    </td>
    <td>
      {(stockManage && item?.openingStock) || ''}
      {stockManage && item?.receipt ? <small>{movedText(item.receipt)}</small> : null}
    </td>
    <td data-sold={(item?.sale ?? 0) >= 1 || undefined}>{item?.sale || ''}</td>
    <td>{(stockManage && item?.closingStock) || ''}</td>
  </>
)

/** What came, or went to another shop; nothing for 0. */
export const movedText = (bottles: number): string =>
  bottles === 0 ? '' : `${bottles < 0 ? '−' : '+'}${Math.abs(bottles)}`

/**
 * A rate of 149.5 is written as ₹150; without a rate above 0 the label stands alone.
 */
const brandText = (item: PurchaReportItem) =>
  item.rate > 0 ? `${itemLabel(item)} (₹${Math.round(item.rate)})` : itemLabel(item)
