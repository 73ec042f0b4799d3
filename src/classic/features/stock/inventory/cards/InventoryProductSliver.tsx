/*
 * Arranges the shown products in lines of one or more columns and lets the Virtualizer render
 * those near the visible part of a scroller that the page owns. An empty div at the top is
 * measured for two things: its width, which gives the number of columns, and its offset within the
 * scroller, which the Virtualizer needs as its start margin. Each product gets an observer of its
 * own that looks up its duplicates and selection by id and builds the handlers for the row or
 * tile.
 */
import { type ObservableSet, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { ProductWithStock } from '#data/stock/products/shownProducts.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GridState } from '../GridState.ts'
import { type ProductDetailInput, productDetailSheet } from '../screens.ts'
import { inventoryTexts } from '../texts/index.ts'
import { CompactProductGridCard } from './CompactProductGridCard.tsx'
import styles from './cards.module.css'
import { InventoryProductRow } from './InventoryProductRow.tsx'

/**
 * An upper bound for a tile's width, since the number of columns is rounded up.
 */
const TILE_PX = 220
const GAP_PX = 10
/** How high a line of the list, and a row of tiles, mostly is. */
const HEIGHTS = { list: 128, grid: 310 }

/**
 * Without a `selection` nothing can be ticked, and a tap opens the product.
 */
interface Props {
  state: GridState
  selection: ObservableSet<string> | undefined
  place: { readonly current: HTMLDivElement | null }
}

/** The products as lines or as tiles. */
export const InventoryProductSliver = observer(function InventoryProductSliver({ state, selection, place }: Props) {
  const t = useTexts(inventoryTexts)
  const start = useRef<HTMLDivElement>(null)
  // A width of 0 means not measured yet; the Virtualizer waits for it, so it never starts with a
  // wrong number of columns.
  const [{ above, width }, measure] = useState({ above: 0, width: 0 })
  useLayoutEffect(() => {
    // It has no height: only another width of the page brings it here, not each row that is measured.
    const line = start.current!
    const watcher = new ResizeObserver(() => {
      // Both tops are relative to the window, so adding `scrollTop` makes the offset independent
      // of scrolling: with the scroller at 100, the line at -200 and 350 scrolled, it is 50.
      const [top, begin] = [place.current!, line].map((one) => one.getBoundingClientRect().top)
      measure({ above: Math.round(begin! - top! + place.current!.scrollTop), width: line.clientWidth })
    })
    // Observing also reports once at the start, which brings the first measurement.
    watcher.observe(line)
    return () => watcher.disconnect()
  }, [place])
  const mayAdjust = useApp().get(AuthProvider).may('manageProducts')
  const { products } = state.shown
  // n tiles have n - 1 gaps, so one gap is added to the width before dividing. A width of 360
  // gives 370 / 230, rounded up to 2 columns; 220 gives exactly 1.
  const columns = state.mode === 'list' ? 1 : Math.max(1, Math.ceil((width + GAP_PX) / (TILE_PX + GAP_PX)))
  // 7 products in 3 columns become lines of 3, 3 and 1. No line is ever empty, which the key taken
  // from `line[0]` relies on.
  const lines = Array.from({ length: Math.ceil(products.length / columns) }, (_, at) =>
    products.slice(at * columns, (at + 1) * columns),
  )
  // The key on the mode mounts a new Virtualizer for each mode, so heights measured for lines
  // aren't used for tiles.
  return (
    <div
      className={styles.goods}
      data-ticking={(selection && selection.size > 0) || undefined}
      data-testid="grid-goods"
    >
      <div ref={start} />
      {width > 0 && (
        <Virtualizer
          key={state.mode}
          item={TappableRow}
          scrollRef={place}
          startMargin={above}
          itemSize={HEIGHTS[state.mode]}
          data={lines}
        >
          {(line) => (
            <div
              key={line[0]!.product.id}
              className={state.mode === 'grid' ? styles.grid : undefined}
              style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
            >
              {line.map((row) => (
                <Goods key={row.product.id} row={row} state={state} selection={selection} mayAdjust={mayAdjust} />
              ))}
            </div>
          )}
        </Virtualizer>
      )}
      {state.isPartial && !state.hasFailed && (
        <p className={styles.more} role="status">
          <Ring size={24} />
          {t.loadingMore}
        </p>
      )}
    </div>
  )
})

interface GoodsProps extends Omit<Props, 'place'> {
  row: ProductWithStock
  mayAdjust: boolean
}

const Goods = observer(function Goods({ row, state, selection, mayAdjust }: GoodsProps) {
  const { id } = row.product
  const dup = state.shown.dupInfo.get(id)
  // Without a tab the sheet picks its own start. A change made in it reloads the whole grid.
  const show = (initialTab?: ProductDetailInput['initialTab']) =>
    open(productDetailSheet, { row, duplicateMemberIds: dup?.memberIds, initialTab, onChanged: state.load })
  // `delete` answers false when the id wasn't there, and only then is it added, so one action
  // toggles the tick.
  const tick = selection && (() => runInAction(() => selection.delete(id) || selection.add(id)))
  const card = {
    row,
    dup,
    isSelected: selection?.has(id) ?? false,
    onTick: tick,
    // Wrapped, so that nothing the tap hands its handler can end up as `initialTab`.
    onOptions: () => show(),
  }
  // Only the tile has a stock button, and without the permission its handler is undefined, which
  // hides it.
  return state.mode === 'list' ? (
    <InventoryProductRow {...card} />
  ) : (
    <CompactProductGridCard {...card} onStock={mayAdjust ? () => show('stock_adjustment') : undefined} />
  )
})
