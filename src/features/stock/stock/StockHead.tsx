/*
 * Stands above the stock rows and steers what they show: search, kind and size go into
 * StockTabState, and the counts and totals come back from it. The parts keep no filter of their
 * own, so the chips and the list can't disagree. Beside the search stand the ways to past sales
 * and to the printed sheet.
 */
import { observer } from 'mobx-react-lite'
import { daysBetween, phoneToday } from '#core/time/businessDay.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import type { StockChip } from '#data/stock/stock/stockView.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { HistoryIcon, PrintIcon, RefreshIcon } from '#kit/icons.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { openParcha } from './openParcha.tsx'
import { usePastSales } from './PastSales.tsx'
import type { StockTabState } from './StockTabState.ts'
import type { StockProps } from './screens.ts'
import styles from './stock.module.css'
import { stockTabTexts } from './texts/index.ts'

interface Props {
  state: StockTabState
  shop: StockProps['shop']
}

/** Finds a bottle, and says how much of what is shown there is. */
export const StockHead = observer(function StockHead({ state, shop }: Props) {
  const t = useTexts(stockTexts)
  const own = useTexts(stockTabTexts)
  const { pastSales } = useTexts(salesTexts)
  const { sheetToPrint } = useTexts(saleSheetTexts)
  // Only the choosing is taken: the icon shows no period, so a tap asks for the days before it
  // opens their sales.
  const { choose } = usePastSales(shop)
  // The button for prices shows only after their load has failed. It asks for the whole load,
  // since prices are read after the shelf and only for a shelf with rows.
  return (
    <div className={styles.head}>
      <div className={styles.tools}>
        <V2SearchField hint={t.searchItems} value={state.search} onChange={state.type} testId="v2-stock-khoj" />
        {state.mrpsMissing && (
          <IconButton
            label={own.reloadMrps}
            icon={<RefreshIcon />}
            tone="var(--accent)"
            testId="v2-stock-mrp-retry"
            onTap={state.load}
          />
        )}
        <IconButton
          label={pastSales}
          icon={<HistoryIcon />}
          tone="var(--accent)"
          testId="v2-stock-bikri-icon"
          onTap={choose}
        />
        <IconButton
          label={sheetToPrint}
          icon={<PrintIcon />}
          tone="var(--accent)"
          testId="v2-stock-parcha-kholo"
          onTap={() => openParcha(shop)}
        />
      </div>
      <Chips state={state} />
      <Totals state={state} />
    </div>
  )
})

/**
 * The sizes come from the rows of the chosen kind, so a tap on a kind can change which size chips
 * follow.
 */
const Chips = observer(function Chips({ state }: { state: StockTabState }) {
  const t = useTexts(stockTexts)
  const { beerAndWine } = useTexts(saleSheetTexts)
  const { imflAndOthers } = useTexts(purchaseTexts)
  // These rows are the whole shelf, before kind, size and search: the count on the first chip
  // stays while somebody types.
  const { rows, chips, lowCount, sizes } = state
  // The Record type demands a label for each StockChip, so a new kind doesn't compile until it has
  // one here.
  const labels: Record<StockChip, string> = {
    beer_wine: beerAndWine,
    baaki: imflAndOthers,
    कम: t.lowStock(lowCount),
  }
  // A single size is no choice and is left out, unless it is the chosen one: after a change to a
  // kind that has only this size, its chip must stay so that it can be tapped off.
  return (
    <div className={styles.chips}>
      <Chip
        look="form"
        label={t.allItems(rows.length)}
        selected={!state.chip}
        testId="v2-stock-chip-sab"
        onTap={() => state.show(undefined)}
      />
      {chips.map((chip) => (
        <Chip
          key={chip}
          look="form"
          warning={chip === 'कम'}
          label={labels[chip]}
          selected={state.chip === chip}
          testId={`v2-stock-chip-${chip}`}
          onTap={() => state.show(chip)}
        />
      ))}
      {(sizes.length > 1 || state.size) && (
        <>
          <span className={styles.divider} />
          {sizes.map((size) => (
            <Chip
              key={size}
              look="form"
              label={sizeLabel(size)}
              selected={state.size === size}
              testId={`v2-stock-size-${size}`}
              onTap={() => state.toggleSize(size)}
            />
          ))}
        </>
      )}
    </div>
  )
})

/**
 * Counts what is found, not the whole shelf: bottles, items and the last change all follow the
 * kind, the size and the search.
 */
const Totals = observer(function Totals({ state }: { state: StockTabState }) {
  const own = useTexts(stockTabTexts)
  const { bottles } = useTexts(purchaseTexts)
  const { lastChange } = useTexts(workTexts)
  const { totals, found } = state
  const changed = useChangeText()(totals.changedAt)
  return (
    <dl className={styles.totals}>
      <div data-testid="v2-stock-botlein">
        <dt>{bottles}</dt> <dd>{totals.bottles}</dd>
      </div>
      <div data-testid="v2-stock-maal">
        <dt>{own.items}</dt> <dd>{found.length}</dd>
      </div>
      <div data-testid="v2-stock-badla">
        <dt>{lastChange}</dt> <dd>{changed}</dd>
      </div>
    </dl>
  )
})

/** "Today 18:05", "Yesterday 09:30", "5 March" */
function useChangeText(): (moment: Date | undefined) => string {
  const t = useTexts(dateTexts)
  const now = useNow()
  return (moment) => {
    if (!moment) return '—'
    // Both moments become days first, so the difference counts calendar days and not spans of 24
    // hours: 23:50 seen at 00:10 is yesterday.
    const [day, today] = [phoneToday(moment), phoneToday(now)]
    // The number of days is the index: 0 takes the text for today, 1 the one for yesterday. With 2
    // or more there is no entry, and the day label without a clock time is used.
    const at = [t.todayAt, t.yesterdayAt][daysBetween(day, today)]
    return at ? at(formatClock24h(moment)) : formatDayLabel(t, day, today)
  }
}
