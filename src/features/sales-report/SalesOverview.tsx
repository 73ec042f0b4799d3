/*
 * Draws the sales report of a period: shop choice, key figures, sales by shop, trend, payments,
 * top products and recent sheets. Everything is worked out anew from the period's sheets on each
 * render, and nothing is stored here. The chosen shop belongs to the parent, which hears of a new
 * one through `onShop`; chips and shop rows both use that path. A choice narrows the sheets once,
 * and every section except the shop list reads the narrowed set.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import type { PeriodSales } from '#data/sales/PeriodSales.ts'
import {
  type ProductSales,
  reportOf,
  type SalesReport,
  type ShopSales,
  shopsOf,
  trendOf,
} from '#data/sales/salesReport.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  BottleIcon,
  CardIcon,
  LocationIcon,
  ReceiptIcon,
  RupeeIcon,
  ShopIcon,
  StarIcon,
  TickedLinesIcon,
  TrendIcon,
} from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { CollapsibleSummary } from '#kit/layout/CollapsibleSummary.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { Stat } from '#kit/layout/Stat.tsx'
import { SummaryCard } from '#kit/layout/SummaryCard.tsx'
import { TrendChart } from '#kit/layout/TrendChart.tsx'
import { useApp } from '#l10n/useApp.ts'
import { NoData } from './NoData.tsx'
import { PaymentSplit } from './PaymentSplit.tsx'
import { openSaleRecord } from './SaleRecordSheet.tsx'
import { statusLook } from './saleStatus.ts'
import styles from './salesReport.module.css'

/**
 * Cuts the list from its start, so the ranking is the one that `reportOf` delivers.
 */
const MOST_PRODUCTS = 5
/**
 * Takes the first ten sheets as they stand; nothing here sorts them by day.
 */
const MOST_RECENT = 10

interface Props {
  /**
   * The sheets, and beside them `long`, whose loading decides how missing product figures are
   * shown.
   */
  of: PeriodSales
  /** "" for all. */
  shopId: string
  /**
   * Gets "" when "All Shops" is picked.
   */
  onShop: (shopId: string) => void
}

/** All figures of a period, out of its sheets. */
export const SalesOverview = observer(function SalesOverview({ of, shopId, onShop }: Props) {
  const app = useApp()
  const all = of.value ?? []
  // Taken from all sheets, not from the narrowed ones; otherwise the other chips would vanish as
  // soon as one shop was chosen.
  const shops = shopsOf(all)
  const shown = shopId ? all.filter((sheet) => sheet.shopId === shopId) : all
  // `products` has three cases: undefined shows the state of the longer load with its retry, an
  // empty list removes the section, and a filled one is drawn. Testing only for a falsy value
  // would mix up the first two.
  const report = reportOf(shown)
  // A shop that was chosen before may have sold nothing in this period, and there must be a way back from it.
  const canChoose = shops.length > 1 || (shopId !== '' && shops[0]?.id !== shopId)
  // Spread into the chosen chip alone; for the others `false` is spread, which adds nothing.
  const selected = { mark: <ShopIcon aria-hidden="true" /> }
  return (
    <div className={styles.report}>
      {canChoose && (
        <ChoiceChips
          scroll
          look="outlined"
          label="Shop"
          value={shopId}
          items={[{ id: '', name: 'All Shops' }, ...shops].map(({ id, name }) => ({
            value: id,
            label: name,
            testId: `report-shop-${id || 'all'}`,
            ...(id === shopId && selected),
          }))}
          onPick={onShop}
        />
      )}
      <Summary report={report} isLoading={of.long.isLoading} />
      {!shopId && shops.length > 1 && (
        <Section icon={<ShopIcon />} title="Shop-wise Sales">
          <Shops shops={shops} onShop={onShop} />
        </Section>
      )}
      <Section icon={<TrendIcon />} title="Sales Trend">
        <Trend records={shown} />
      </Section>
      <Section icon={<CardIcon />} title="Payment Methods">
        <PaymentSplit report={report} />
      </Section>
      {report.products?.length !== 0 && (
        <Section icon={<StarIcon />} title="Top Selling Products">
          {report.products ? (
            <Products products={report.products.slice(0, MOST_PRODUCTS)} />
          ) : (
            <LoadView of={of.long} failed="Failed to load products" retry="Retry">
              {() => null}
            </LoadView>
          )}
        </Section>
      )}
      <Section icon={<TickedLinesIcon />} title="Recent Transactions">
        {shown.slice(0, MOST_RECENT).map((record, at) => (
          <RecordRow
            key={record.id || at}
            record={record}
            hasShop={!shopId}
            onTap={() => openSaleRecord(app, record)}
          />
        ))}
      </Section>
    </div>
  )
})

/**
 * The icon is hidden from screen readers, since the title beside it says the same.
 */
const Section = ({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.heading}>
      <span aria-hidden="true">{icon}</span>
      {title}
    </h2>
    <Card pad="0 14px">
      <div className={styles.rows}>{children}</div>
    </Card>
  </section>
)

/**
 * Shows the same figures twice: in short within the header, and as cards in the part that folds.
 * They are formatted once up here so that the two cannot differ.
 */
function Summary({ report, isLoading }: { report: SalesReport; isLoading: boolean }) {
  const sales = formatRupees(report.sales)
  const transactions = String(report.transactions)
  // Compared with undefined, so that a true 0 is shown as "0". A missing count reads "…" while it
  // may still come and "—" once loading is over.
  const items = report.itemsSold === undefined ? (isLoading ? '…' : '—') : String(report.itemsSold)
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label="Total Sales" value={sales} tone="var(--green-deep)" testId="report-total" />
      <Stat as="inline" label="Txns" value={transactions} testId="report-count" />
      <Stat as="inline" label="Items" value={items} testId="report-items" />
    </span>
  )
  return (
    <CollapsibleSummary id="daily_sales" header={header} testId="report-summary">
      <SideBySide>
        <SummaryCard label="Total Sales" value={sales} color="var(--green-deep)" icon={<RupeeIcon />} />
        <SummaryCard label="Transactions" value={transactions} color="var(--accent)" icon={<ReceiptIcon />} />
        <SummaryCard label="Items Sold" value={items} color="var(--amber-deep)" icon={<BottleIcon />} />
        <SummaryCard
          label="Avg. Sale"
          value={formatRupees(report.average)}
          color="var(--purple)"
          icon={<TrendIcon />}
        />
      </SideBySide>
    </CollapsibleSummary>
  )
}

function Shops({ shops, onShop }: { shops: readonly ShopSales[]; onShop: (id: string) => void }) {
  // Adds up one column over the shops listed, so the last row always matches the rows above it.
  // Sales of 3 and 4 sheets give 7.
  const total = (of: 'transactions' | 'sales') => shops.reduce((sum, shop) => sum + shop[of], 0)
  return (
    <div className={styles.shops} data-testid="report-shops">
      <p className={styles.soft}>
        <span>Shop</span>
        <span>Sales</span>
        <span>Amount</span>
      </p>
      {shops.map(({ id, name, transactions, sales }) => (
        <Tap key={id} testId={`report-row-${id}`} onTap={() => onShop(id)}>
          <span>{name}</span>
          <span>{transactions}</span>
          <b>{formatRupees(sales)}</b>
        </Tap>
      ))}
      <p>
        <b>Total</b>
        <b>{total('transactions')}</b>
        <b>{formatRupees(total('sales'))}</b>
      </p>
    </div>
  )
}

/**
 * Draws sales per day as a chart, or a note in its place when no day is there. The early return
 * also matters for the maximum below, which would be -Infinity for an empty list.
 */
function Trend({ records }: { records: readonly DailySalesRecord[] }) {
  const days = trendOf(records)
  if (days.length === 0) return <NoData />
  const highest = Math.max(...days.map(([, sales]) => sales))
  // Thins out the dates below the chart: up to 7 days each has one, while 30 days give 6, so that
  // days 0, 6, 12, 18 and 24 are labelled.
  const every = days.length < 8 ? 1 : Math.floor(days.length / 5)
  // A highest day of ₹20,000 gives steps of 5,000, labelled ₹5k to ₹20k, and a top of about
  // 23,000, which leaves room above the peak. When all days are 0 the step is 1, as a quarter of
  // nothing would be a step of 0.
  return (
    <TrendChart
      label="Sales Trend"
      values={days.map(([, sales]) => sales)}
      labelAt={(at) => (at % every === 0 ? formatDate(days[at]![0], 'dd/MM') : '')}
      valueLabel={(value) => (value === 0 ? '' : `₹${(value / 1000).toFixed(0)}k`)}
      step={highest > 0 ? highest / 4 : 1}
      top={highest * 1.15}
      dots={days.length < 16}
      height={Math.min(220, window.innerHeight * 0.6)}
      testId="report-trend"
    />
  )
}

/**
 * The rank is the place in the list, counted from 1. `data-first` is left out entirely for the
 * other rows, because undefined drops the attribute where false would be written out as text.
 */
const Products = ({ products }: { products: readonly ProductSales[] }) =>
  products.map(({ name, quantity, amount }, at) => (
    <Row
      // biome-ignore lint/suspicious/noArrayIndexKey: each has its rank
      key={at}
      line
      lead={
        <span className={styles.rank} data-first={at === 0 || undefined}>
          {at + 1}
        </span>
      }
      title={name}
      sub={`${quantity} units`}
      side={<Amount text={formatRupees(amount)} tone="var(--green-deep)" />}
    />
  ))

/**
 * What one row of the recent sheets needs from the report.
 */
interface RecordRowProps {
  record: DailySalesRecord
  /** Whether it says of which shop it is. */
  hasShop: boolean
  /**
   * Opens the full sheet.
   */
  onTap: () => unknown
}

/**
 * One sheet in short: count of items, day, amount and status. Where `totalItems` is 0 or absent,
 * the title counts the item lines instead.
 */
function RecordRow({ record, hasShop, onTap }: RecordRowProps) {
  const { status, totalItems, items, recordDate, shopName, latitude, longitude } = record
  // Colours and icon come from the status in one go, so that the box on the left and the tag on
  // the right agree.
  const { ink, fill, Icon } = statusLook(status)
  // Both are compared with undefined, since 0 is a valid coordinate and must still show the pin.
  const hasPlace = latitude !== undefined && longitude !== undefined
  // Gives "05 Mar 2025 · Station Road", or the day alone: the filter drops the `false` of a hidden
  // shop and an empty name, so no dot is left dangling.
  const day = [formatDate(recordDate, 'dd MMM yyyy'), hasShop && shopName].filter(Boolean).join(' · ')
  return (
    <Row
      line
      lead={<IconBox icon={<Icon width={20} height={20} aria-hidden="true" />} tone={ink} fill={fill} />}
      title={`${totalItems || items.length} items`}
      sub={
        <>
          {day}
          {hasPlace && <LocationIcon className={styles.pin} width={14} height={14} role="img" aria-label="Location" />}
        </>
      }
      side={
        <Amount text={formatRupees(record.totalSales)}>
          <Tag label={record.statusText.toUpperCase()} ink={ink} fill={fill} />
        </Amount>
      }
      testId={`report-sheet-${record.id}`}
      onTap={onTap}
    />
  )
}
