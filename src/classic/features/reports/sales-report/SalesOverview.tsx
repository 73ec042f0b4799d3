/*
 * Turns the sheets of a period into a report, for all shops or for one. The shop choice lives with
 * the caller: a tapped chip or table row goes out through the callback and comes back as the shop
 * id. The sheets are narrowed to that shop first, and the summary, trend, payments, products and
 * recent sales are all worked out from what is left. Only the list of shops comes from the whole
 * period. Summary and shop table are drawn at once, the rest in a deferred render.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useMemo } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { SummaryCard } from '#classic/kit/layout/SummaryCard.tsx'
import { TrendChart } from '#classic/kit/layout/TrendChart.tsx'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import type { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import { reportOf, type SalesReport, type ShopSales, shopsOf, trendOf } from '#data/sales/periods/salesReport.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BottleIcon, CardIcon, ReceiptIcon, RupeeIcon, ShopIcon, TrendIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { NoData } from './NoData.tsx'
import { PaymentSplit } from './PaymentSplit.tsx'
import { RecentSales } from './RecentSales.tsx'
import { ReportSection } from './ReportSection.tsx'
import styles from './salesReport.module.css'
import { TopProducts } from './TopProducts.tsx'

/**
 * One array for all renders: a new empty one each time would have another identity, and the memos
 * that depend on it would run again while the value is undefined.
 */
const NONE: readonly DailySalesRecord[] = []

interface Props {
  of: PeriodSales
  /** "" for all. */
  shopId: string
  /**
   * Gets "" when the chip for every shop is picked, and a shop's id from the other chips and from
   * the table.
   */
  onShop: (shopId: string) => void
}

/** All figures of a period, out of its sheets. */
export const SalesOverview = observer(function SalesOverview({ of, shopId, onShop }: Props) {
  const common = useTexts(commonTexts)
  const t = useTexts(reportTexts)
  const all = of.value ?? NONE
  // Made from all sheets, not from the shown ones: after one shop is chosen, the chips must still
  // offer the others.
  const shops = useMemo(() => shopsOf(all), [all])
  // Without a shop the very same array is passed on, uncopied, so the report isn't worked out
  // twice for the same sheets.
  const shown = useMemo(() => (shopId ? all.filter((sheet) => sheet.shopId === shopId) : all), [all, shopId])
  const report = useMemo(() => reportOf(shown), [shown])
  // What lies below comes in pieces of its own: with long sheets, all at once would hold up the finger.
  const hasRest = useDeferredValue(true, false)
  // A shop that was chosen before may have sold nothing in this period, and there must be a way back from it.
  const canChoose = shops.length > 1 || (shopId !== '' && shops[0]?.id !== shopId)
  // Spread into the item of the chosen shop alone, so that the other chips get no mark property at
  // all.
  const selected = { mark: <ShopIcon /> }
  return (
    <div className={styles.report}>
      {canChoose && (
        <ChoiceChips
          scroll
          look="outlined"
          label={common.shop}
          value={shopId}
          items={[{ id: '', name: t.everyShop }, ...shops].map(({ id, name }) => ({
            value: id,
            label: name || common.shop,
            testId: `report-shop-${id || 'all'}`,
            ...(id === shopId && selected),
          }))}
          onPick={onShop}
        />
      )}
      <Summary report={report} missing={of.long} />
      {!shopId && shops.length > 1 && (
        <ReportSection icon={<ShopIcon />} title={t.salesByShop}>
          <Shops shops={shops} onShop={onShop} />
        </ReportSection>
      )}
      {hasRest && (
        <>
          <ReportSection icon={<TrendIcon />} title={t.salesTrend}>
            <Trend records={shown} />
          </ReportSection>
          <ReportSection icon={<CardIcon />} title={t.paymentMethods}>
            <PaymentSplit report={report} />
          </ReportSection>
          <TopProducts records={shown} missing={of.long} />
          <RecentSales records={shown} hasShop={!shopId} />
        </>
      )}
    </div>
  )
})

interface SummaryProps {
  report: SalesReport
  /** Sheets of which not all goods are known yet. */
  missing: PeriodSales['long']
}

/**
 * The figures are turned into text once and used twice, in the short header and on the cards, so
 * the two can't differ. The average is on a card only.
 */
const Summary = observer(function Summary({ report, missing }: SummaryProps) {
  const t = useTexts(reportTexts)
  const sales = formatRupees(report.sales)
  const transactions = String(report.transactions)
  // An undefined count means that the goods aren't all known: "…" while they load, "—" when they
  // aren't loading. A true 0 is not undefined and is shown as "0".
  const items = report.itemsSold === undefined ? (missing.isLoading ? '…' : '—') : String(report.itemsSold)
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label={t.totalSales} value={sales} tone="var(--green-deep)" testId="report-total" />
      <Stat as="inline" label={t.sheetsShort} value={transactions} testId="report-count" />
      <Stat as="inline" label={t.bottlesShort} value={items} testId="report-items" />
    </span>
  )
  return (
    <CollapsibleSummary id="daily_sales" header={header} testId="report-summary">
      <SideBySide>
        <SummaryCard label={t.totalSales} value={sales} color="var(--green-deep)" icon={<RupeeIcon />} />
        <SummaryCard label={t.sheets} value={transactions} color="var(--accent)" icon={<ReceiptIcon />} />
        <SummaryCard label={t.bottlesSold} value={items} color="var(--amber-deep)" icon={<BottleIcon />} />
        <SummaryCard
          label={t.averageSale}
          value={formatRupees(report.average)}
          color="var(--purple)"
          icon={<TrendIcon />}
        />
      </SideBySide>
    </CollapsibleSummary>
  )
})

/**
 * A table of sheets and sales per shop. Tapping a row chooses that shop, and the parent then
 * leaves the table out, as it is drawn only while no shop is chosen. The last line adds up the
 * same rows: shops with 3 and 4 sheets give 7.
 */
function Shops({ shops, onShop }: { shops: readonly ShopSales[]; onShop: (id: string) => void }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  return (
    <div className={styles.shops} data-testid="report-shops">
      <p className={shared.soft13}>
        <span>{common.shop}</span>
        <span>{t.sheetCount}</span>
        <span>{older.amount}</span>
      </p>
      {shops.map(({ id, name, transactions, sales }) => (
        <Tap key={id} testId={`report-row-${id}`} onTap={() => onShop(id)}>
          <span>{name || common.shop}</span>
          <span>{transactions}</span>
          <b>{formatRupees(sales)}</b>
        </Tap>
      ))}
      <p>
        <b>{older.total}</b>
        <b>{shops.reduce((sum, { transactions }) => sum + transactions, 0)}</b>
        <b>{formatRupees(sumRupees(shops.map(({ sales }) => sales)))}</b>
      </p>
    </div>
  )
}

/**
 * Sales per day as a chart. Each entry of the list is a pair, the day first and its sales second.
 * The records are those of the chosen shop, if there is one.
 */
function Trend({ records }: { records: readonly DailySalesRecord[] }) {
  const t = useTexts(reportTexts)
  const { date } = useDates()
  const days = trendOf(records)
  // Must come before the maximum is taken: Math.max of nothing is -Infinity, and the scale would
  // be built on that. The hooks stand above it, as they have to run in each render.
  if (days.length === 0) return <NoData />
  const highest = Math.max(...days.map(([, sales]) => sales))
  // Labels each day up to 9 days, then thins them out: 10 days give 2, so every second day is
  // labelled; 30 give 6, so the days at 0, 6, 12, 18 and 24 have a date and the others an empty
  // label.
  const every = days.length < 8 ? 1 : Math.floor(days.length / 5)
  // The scale follows the best day: with 8,000 the steps are 2,000 and the top is 9,200, which
  // leaves room above the line. If the best day is 0, the step is 1, as a quarter of it would be a
  // step of nothing. Dots are drawn up to 15 days. The height is 60% of the window's, but at most
  // 220, and is read anew at each render.
  return (
    <TrendChart
      label={t.salesTrend}
      values={days.map(([, sales]) => sales)}
      labelAt={(at) => (at % every === 0 ? date(days[at]![0], 'dd/MM') : '')}
      valueLabel={thousands}
      step={highest > 0 ? highest / 4 : 1}
      top={highest * 1.15}
      dots={days.length < 16}
      height={Math.min(220, window.innerHeight * 0.6)}
      testId="report-trend"
    />
  )
}

/** ₹1,521 as "₹1.5k": rounded to whole thousands, the equal steps of a small shop's scale would look unequal. */
const thousands = (value: number) => (value === 0 ? '' : `₹${Number((value / 1000).toFixed(value < 10_000 ? 1 : 0))}k`)
