/*
 * Shows what a shop has sold on one page with three levels: brands, the sizes of a brand, and the
 * lines of a size. DrilldownState holds the level, the chosen groups and the load, and the
 * components here only read it and call choose, back and load. A tap goes one level down, and back
 * goes one up until the page closes. The list is mounted anew for each level, and finds its scroll
 * place again through the state. Since the lines of a size can be many, they are drawn in steps.
 */
import { observer } from 'mobx-react-lite'
import { type RefObject, useCallback, useDeferredValue, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { brandLabel, type V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { GalleryIcon, ReceiptIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { useNextPicture } from '#kit/layout/useNextPicture.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { SaleDetail } from '#kit/sales/SaleDetail.tsx'
import { SaleTotals } from '#kit/sales/SaleTotals.tsx'
import { useKeptPeriodLabel } from '#kit/sales-period/periodLabel.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { DrilldownState } from './DrilldownState.ts'
import styles from './drilldown.module.css'
import type { SaleGroup } from './saleGroups.ts'
import { type DrilldownInput, sourceSheet } from './screens.ts'
import { drilldownTexts } from './texts/index.ts'

/** A line of goods is so high, unless it wraps. With another height all below it move once more when it is measured. */
const LINE_PX = 115.375
/** So many are drawn with the page, the others once these are seen: each is as much work as a small list. */
const FIRST_LINES = 3
/**
 * In pixels: how far outside the view lines are kept drawn, once the first picture stands.
 */
const BEYOND_VIEW_PX = 200

/**
 * The state is made once from the first input, so a later input changes the texts of the header
 * but not the shop or days that are loaded. The effect starts the load and ends it with the page.
 */
export default observer(function V2SalesDrilldown({ close, ...input }: ScreenProps<DrilldownInput>) {
  const app = useApp()
  const t = useTexts(salesTexts)
  const own = useTexts(drilldownTexts)
  const common = useTexts(commonTexts)
  const [state] = useState(() => new DrilldownState(app, input))
  const label = useKeptPeriodLabel(input)
  useEffect(() => state.start(), [state])
  // The state answers false only at the brands, where nothing is left to undo, and then the page
  // itself closes.
  const back = useCallback(() => {
    if (!state.back()) close()
  }, [state, close])
  const { level, brands } = state
  // The layer gets this handler only below the brands, where going back must not close the page.
  // The button in the head uses the same function at all levels.
  useBack(level === 'brand' ? undefined : back)

  const title = useTitle(state)
  // Loading again throws away what was chosen, so the button stands only at the brands, and
  // without a tap while a load runs. The register pages are offered only at the lines, and are
  // given those of the chosen size alone.
  const actions = (
    <>
      {level === 'brand' && (
        <IconButton
          label={common.refresh}
          icon={<RefreshIcon />}
          testId="sales-refresh"
          onTap={brands.isLoading ? undefined : state.load}
        />
      )}
      {level === 'line' && (
        <IconButton
          label={own.registerPages}
          icon={<GalleryIcon />}
          testId="sales-source-images"
          onTap={() => open(sourceSheet, { lines: state.lines })}
        />
      )}
      {level === 'brand' && input.openDay && (
        <IconButton label={t.dailyAccount} icon={<ReceiptIcon />} testId="sales-day" onTap={input.openDay} />
      )}
    </>
  )
  // The key makes a new Sales for each level. Without it the scroll effect inside, which hangs on
  // the state alone, would not run again when the level changes.
  return (
    <V2Page ownScroll title={title} onBack={back} actions={actions} backTestId="sales-back">
      <header className={styles.scope}>
        <strong>{input.shopName}</strong>
        <span>{label}</span>
      </header>
      <LoadView of={brands} failed={t.detailsDidNotLoad} retryTestId="sales-retry">
        {() => <Sales key={level} state={state} />}
      </LoadView>
    </V2Page>
  )
})

/**
 * The names are taken from the first line of what is chosen, as a group's lines share brand and
 * size. For a brand "Kite" the title is "Kite", and one level down it is paired with the size,
 * such as "330 ML", as that first line spells it.
 */
function useTitle(state: DrilldownState): string {
  const t = useTexts(drilldownTexts)
  const common = useTexts(commonTexts)
  const work = useTexts(workTexts)
  const [first] = state.lines
  if (state.level === 'brand' || !first) return common.sales
  const brand = brandLabel(first) || t.noBrand
  return state.level === 'size' ? brand : work.dotPair(brand, first.item.size || t.noSize)
}

/**
 * Draws the total and the list of one level. Both come from the state, so a choice changes them
 * together.
 */
const Sales = observer(function Sales({ state }: { state: DrilldownState }) {
  const t = useTexts(salesTexts)
  const own = useTexts(drilldownTexts)
  const place = useRef<HTMLDivElement>(null)
  const { level, lines, groups, total } = state
  // Runs before the browser paints, so the list isn't seen at the top first. If the brands were
  // left at 640, going back scrolls to 640, while a newly chosen brand begins at 0, because choose
  // forgets the place of the level below.
  useLayoutEffect(() => {
    // A newer browser answers it with a promise, which React would take for the effect's end.
    // At the top it stands already, and asking would measure the whole page.
    if (state.place()) place.current?.scrollTo(0, state.place())
  }, [state])
  const choose = (group: SaleGroup) => {
    // Taken away together with the focus, the row would have the old page laid out once more.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    // The scroll place is read before the state changes, while the list that was tapped still
    // stands. Without a list it is undefined, and the state takes 0.
    state.choose(group, place.current?.scrollTop)
  }
  // Either count may be 0 by itself: at the brands no lines are chosen yet, and at the lines no
  // groups are left. Only both at 0 mean that nothing was sold.
  if (lines.length + groups.length === 0) return <StateView look="v2" text={t.noSoldItems} />
  return (
    <>
      <div className={styles.total}>
        <SaleTotals chosen lines={[total]} />
      </div>
      <div ref={place} className={styles.list} data-testid="sales-list">
        {level === 'line' ? (
          <Lines lines={lines} place={place} />
        ) : (
          groups.map((group) => (
            <div key={group.key} className={styles.line}>
              <Row
                look="v2"
                chevron
                title={group.label || (level === 'brand' ? own.noBrand : own.noSize)}
                sub={<SaleTotals lines={[group]} />}
                testId={`sales-${level}-${group.key}`}
                onTap={() => choose(group)}
              />
            </div>
          ))
        )}
      </div>
    </>
  )
})

/**
 * Draws the lines of one size in up to three steps, so that the page appears soon. Of 50 lines, 3
 * are drawn first, then the 50 are handed over but only those in view are drawn, and last the ones
 * up to 200 pixels beyond it.
 */
function Lines({ lines, place }: { lines: readonly V2SaleLine[]; place: RefObject<HTMLElement | null> }) {
  // Undefined until all lines may be drawn, and till then the first few stand in for them.
  const all = useNextPicture(lines)
  // The lines in view are drawn first.
  const beyondView = useDeferredValue(all ? BEYOND_VIEW_PX : 0, 0)
  const data = all ?? lines.slice(0, FIRST_LINES)
  // It scrolls with the list's own element, which also holds the scroll place. The index serves as
  // key because the lines of a chosen size stay the same while this is mounted: a new load goes
  // back to the brands.
  return (
    <Virtualizer item={TappableRow} scrollRef={place} itemSize={LINE_PX} bufferSize={beyondView} data={data}>
      {(line, at) => (
        <div key={at} className={styles.line}>
          <SaleDetail line={line} />
        </div>
      )}
    </Virtualizer>
  )
}
