/*
 * Shows the details of the dashboard one tab at a time. MatrixTabs takes the dashboard apart and
 * gives the open panel its own summary, so no panel depends on another's figures. The panels are
 * put together from Row and from the small pieces at the end, Progress, Shares and Tile, and the
 * tone they pass says whether a figure is good or bad. The only state is the chosen tab; the
 * figures themselves are neither loaded nor changed here.
 */
import { useState } from 'react'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import type {
  CashSummary,
  ExpensesSummary,
  FinanceMatrixDashboard,
  InventorySummary,
  MatrixShare,
  SalesSummary,
} from '#data/money/finance-matrix/FinanceMatrixDashboard.ts'
import {
  budgetUsage,
  formatCompactAmount,
  hasVariance,
  targetProgress,
} from '#data/money/finance-matrix/matrixFigures.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { CallMadeIcon, CallReceivedIcon, ErrorMarkIcon, InfoIcon, StarIcon, WarningIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

/**
 * The order here is the order of the tabs, and the Tab type is drawn from it. Another word needs a
 * name in `names` and a panel of its own below.
 */
const TABS = ['sales', 'cash', 'inventory', 'expenses'] as const
type Tab = (typeof TABS)[number]

export function MatrixTabs({ dashboard: { sales, cash, inventory, expenses } }: { dashboard: FinanceMatrixDashboard }) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  // Held by the component, so fresh figures leave the reader on the same tab for as long as it
  // stays mounted. Mounted anew, it begins on sales.
  const [tab, show] = useState<Tab>('sales')
  const names = { sales: common.sales, cash: common.cash, inventory: t.inventory, expenses: t.expenses }
  const items = TABS.map((value) => ({ value, label: names[value], testId: `matrix-tab-${value}` }))
  return (
    <section className={styles.tabs}>
      <Tabs items={items} value={tab} label={t.details} onPick={show} />
      {/* Another tab begins at its top. */}
      <div key={tab} className={styles.details} role="tabpanel" aria-label={names[tab]} data-testid="matrix-details">
        <div>
          {tab === 'sales' && <Sales sales={sales} />}
          {tab === 'cash' && <Cash cash={cash} />}
          {tab === 'inventory' && <Inventory inventory={inventory} />}
          {tab === 'expenses' && <Expenses expenses={expenses} />}
        </div>
      </div>
    </section>
  )
}

/**
 * Puts the currency sign before the compact figure. Where the words or a plus or minus already
 * tell the direction, callers pass the amount without its sign.
 */
const rupees = (amount: number) => `₹${formatCompactAmount(amount)}`

/**
 * Stands in for a whole panel that would otherwise be blank.
 */
const Nothing = () => <p className={styles.soft}>{useTexts(reportTexts).noData}</p>

function Sales({ sales }: { sales: SalesSummary }) {
  const t = useTexts(reportTexts)
  const { target, totalAmount, topProduct, topProductCount, categoryBreakdown } = sales
  // Used only where the target is above zero. It is a percent: 45.67 is written as "45.7" beside
  // the target.
  const progress = targetProgress(sales)
  // All three pieces must be lacking before the panel says there is no data. A firm without a
  // target but with a top product still gets its row. The total plays no part, as this panel
  // doesn't print it.
  if (target <= 0 && !topProduct && categoryBreakdown.length === 0) return <Nothing />
  return (
    <>
      {target > 0 && (
        <Progress
          title={t.targetProgress}
          percent={progress}
          tone={totalAmount >= target ? 'var(--green-live)' : 'var(--navy)'}
          text={t.percentOf(progress.toFixed(1), rupees(target))}
        />
      )}
      {topProduct && (
        <Row
          lead={<StarIcon width={24} color="var(--warn)" />}
          title={t.topProduct}
          sub={t.productUnits(topProduct, topProductCount)}
        />
      )}
      <Shares all={categoryBreakdown} />
    </>
  )
}

function Cash({ cash }: { cash: CashSummary }) {
  const t = useTexts(reportTexts)
  const { openingBalance, totalReceived, totalPaid, variance, recentTransactions } = cash
  // The small margin keeps a rounding remainder from being called a shortage: -0.005 isn't short,
  // -250 is. It matters only when hasVariance lets the line be drawn. Then -250 is told in red as
  // 250 short, and 250 in green as 250 over.
  const isShort = variance < -0.01
  return (
    <>
      <div className={styles.tiles}>
        <Tile label={t.openingCash} value={rupees(openingBalance)} tone="var(--ink-soft)" />
        <Tile label={t.receivedCash} value={rupees(totalReceived)} tone="var(--green-live)" />
        <Tile label={t.paidCash} value={rupees(totalPaid)} tone="var(--red-live)" />
      </div>
      {hasVariance(cash) && (
        <p
          className={styles.variance}
          style={toned(isShort ? 'var(--red-live)' : 'var(--green-live)')}
          data-testid="matrix-variance"
        >
          {isShort ? <WarningIcon /> : <InfoIcon />}
          {(isShort ? t.cashShort : t.cashOver)(rupees(Math.abs(variance)))}
        </p>
      )}
      {recentTransactions.length > 0 && <h3>{t.cashEntries}</h3>}
      {recentTransactions.map(({ id, isIn, description, amount }) => {
        // The direction comes from isIn and not from the amount, which is expected to have no
        // sign: it gets its plus or minus in front of the currency sign.
        const Icon = isIn ? CallReceivedIcon : CallMadeIcon
        const tone = isIn ? 'var(--green-live)' : 'var(--red-live)'
        return (
          <Row
            key={id}
            line
            lead={<Icon width={20} color={tone} />}
            title={description}
            side={<Amount text={`${isIn ? '+' : '-'}${rupees(amount)}`} tone={tone} />}
          />
        )
      })}
    </>
  )
}

function Inventory({ inventory }: { inventory: InventorySummary }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  // The count in stock isn't sent but worked out: 120 items with 15 low and 5 out leave 100. This
  // holds only while low and out are separate groups; an item counted in both would be taken off
  // twice.
  const { totalItems, lowStockCount, outOfStockCount, alerts } = inventory
  return (
    <>
      <div className={styles.tiles}>
        <Tile
          isCount
          label={older.inStock}
          value={totalItems - lowStockCount - outOfStockCount}
          tone="var(--green-live)"
        />
        <Tile isCount label={t.lowStock} value={lowStockCount} tone="var(--warn)" />
        <Tile isCount label={t.noStock} value={outOfStockCount} tone="var(--red-live)" />
      </div>
      {alerts.length > 0 && <h3>{t.stockAlerts}</h3>}
      {alerts.map(({ productId, productName, alertType, currentStock, minimumStock }, at) => {
        // Whatever isn't 'out_of_stock' is drawn as a warning, with what is left set against the
        // minimum.
        const isOut = alertType === 'out_of_stock'
        const Icon = isOut ? ErrorMarkIcon : WarningIcon
        return (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: several shops may lack the same product
            key={`${productId} ${at}`}
            line
            lead={<Icon width={20} color={isOut ? 'var(--red-live)' : 'var(--warn)'} />}
            title={productName}
            sub={isOut ? older.outOfStock : t.remaining(currentStock, minimumStock)}
          />
        )
      })}
    </>
  )
}

function Expenses({ expenses }: { expenses: ExpensesSummary }) {
  const t = useTexts(reportTexts)
  // Category names go through headNameFor with these texts before they are shown. The shares are
  // copied for it, so the dashboard's own entries keep the names they came with.
  const heads = useTexts(expenseTexts)
  // The colour goes by spent against budgeted, the wording by the sign of `remaining`. With 10000
  // budgeted, 12000 spent and -2000 remaining, the bar is red and the text speaks of 2000
  // overspent, without the minus.
  const { budgeted, totalSpent, remaining, categories } = expenses
  // Without a budget the bar is left out, but categories alone are enough to show the panel.
  if (budgeted <= 0 && categories.length === 0) return <Nothing />
  return (
    <>
      {budgeted > 0 && (
        <Progress
          title={t.budgetUsage}
          percent={budgetUsage(expenses)}
          tone={totalSpent > budgeted ? 'var(--red-live)' : 'var(--navy)'}
          text={(remaining < 0 ? t.overspentOf : t.spentOf)(
            rupees(totalSpent),
            rupees(budgeted),
            rupees(Math.abs(remaining)),
          )}
        />
      )}
      <Shares all={categories.map((one) => ({ ...one, name: headNameFor(one.name, heads) }))} />
    </>
  )
}

interface ProgressProps {
  title: string
  /**
   * On a scale to 100, since the bar's total is fixed at 100; a fraction such as 0.45 would be
   * drawn as less than one percent.
   */
  percent: number
  tone: string
  text: string
}

const Progress = ({ title, percent, tone, text }: ProgressProps) => (
  <div className={styles.progress}>
    <h3>{title}</h3>
    <ProgressBar done={percent} total={100} label={title} height={8} color={tone} />
    <p className={styles.soft}>{text}</p>
  </div>
)

/**
 * The percentages come with the shares and aren't worked out from the amounts here. An empty list
 * leaves out the heading too, so callers needn't check first.
 */
const Shares = ({ all }: { all: readonly MatrixShare[] }) => {
  const t = useTexts(reportTexts)
  return (
    <>
      {all.length > 0 && <h3>{t.byCategory}</h3>}
      {all.map(({ name, amount, percentage }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name
        <div key={at} className={styles.share}>
          <span>{name}</span>
          <ProgressBar done={percentage} total={100} label={name} height={6} color="var(--navy)" />
          <b>{rupees(amount)}</b>
        </div>
      ))}
    </>
  )
}

interface TileProps {
  label: string
  /**
   * Money arrives as finished text, counts as plain numbers.
   */
  value: string | number
  tone: string
  /** The figure stands above what it counts. */
  isCount?: boolean
}

/**
 * Without isCount the data-count attribute isn't written at all, so the styles can tell the two
 * kinds of tile apart by it.
 */
const Tile = ({ label, value, tone, isCount }: TileProps) => (
  <div className={styles.tile} style={toned(tone)} data-count={isCount}>
    <span>{label}</span>
    <b>{value}</b>
  </div>
)
