/*
 * Lists the found goods, drawing only those near the visible part of the page, as a shelf can hold
 * thousands. The rows come from StockTabState a little behind the search, and each price is looked
 * up by product id once the prices are there. The list scrolls with the page around it, so it has
 * to know how far down that page it begins.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { isLow, type Stock } from '#data/stock/stock/Stock.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { usePageScroll } from '#kit/layout/HeadedScroll.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockTabState } from './StockTabState.ts'
import styles from './stock.module.css'

/** A row of one line is so high. */
const ROW_PX = 51

/** What is shown of the shelf. */
export const StockRows = observer(function StockRows({ state }: { state: StockTabState }) {
  const t = useTexts(stockTexts)
  const { sizeAndMrp } = useTexts(salesTexts)
  const { bottles } = useTexts(purchaseTexts)
  const { mrps } = state
  // The letter that was typed shows first.
  const rows = useDeferredValue(state.found)
  const page = usePageScroll()
  const list = useRef<HTMLDivElement>(null)
  const [above, setAbove] = useState(0)
  // Judged by the deferred rows, which are the ones drawn, and not by state.found, which may be
  // ahead of them.
  const isEmpty = rows.length === 0
  // Without it the list draws the rows of another place. Not with every letter: it makes the browser lay out the page,
  // and what stands above changes by less than the list draws beyond its edges.
  useLayoutEffect(() => {
    // With no rows the list isn't on the page and can't be measured. isEmpty is a dependency so
    // that it is measured once rows are back.
    if (isEmpty || !page?.current || !list.current) return
    const [top, start] = [page.current, list.current].map((place) => place.getBoundingClientRect().top)
    // Adding scrollTop makes the result the same wherever the page stands: with its top at 100, a
    // list at 400 unscrolled gives 300, and so does one at -300 after scrolling 700.
    setAbove(Math.round(start! - top! + page.current.scrollTop))
  }, [page, isEmpty])
  // Must stay below the hooks, which have to run in the same order on every render.
  if (isEmpty) return <p className={styles.words}>{t.noItemsMatch(state.search.trim())}</p>
  return (
    <>
      <div className={styles.columns} aria-hidden="true">
        <span>{t.item}</span>
        <span>{sizeAndMrp}</span>
        <span>{bottles}</span>
      </div>
      <div ref={list}>
        <Virtualizer item={TappableRow} scrollRef={page} startMargin={above} itemSize={ROW_PX} data={rows}>
          {(row, at) => <StockRow key={row.productId || at} row={row} mrp={mrps?.get(row.productId)} />}
        </Virtualizer>
      </div>
    </>
  )
})

/**
 * Takes plain values and no state, so the gallery can draw it too. Size and price are read out as
 * one label, and a quantity below zero is shown as it is.
 */
export function StockRow({ row, mrp }: { row: Stock; mrp: number | undefined }) {
  const t = useTexts(salesTexts)
  const { name, productId: id, size, quantity } = row
  // Stays undefined while the price isn't known; the row then shows a dash in its place.
  const price = mrp && formatPaiseRupees(mrp)
  return (
    <div className={styles.row} data-low={isLow(row) || undefined} data-testid={id && `v2-stock-pankti-${id}`}>
      <span className={styles.name} data-lines="4">
        {name}
      </span>
      <span
        className={styles.size}
        role="img"
        aria-label={price ? t.sizeWithMrp(size, price) : t.sizeWithoutMrp(size)}
        data-testid={id && `v2-stock-size-mrp-${id}`}
      >
        <span>{sizeLabel(sizeBeforeBracket(size))}</span>
        <span className={styles.mrp} data-missing={price ? undefined : ''} data-testid={id && `v2-stock-mrp-${id}`}>
          {price ?? 'MRP —'}
        </span>
      </span>
      <span className={styles.bottles} data-none={quantity <= 0 || undefined}>
        {quantity}
      </span>
    </div>
  )
}

/** "750 ml (Pet)" is "750 ml". */
const sizeBeforeBracket = (size: string): string => size.split('(')[0]!.trim() || size
