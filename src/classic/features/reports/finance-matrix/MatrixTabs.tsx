import { useState } from 'react'
import type {
  CashSummary,
  ExpensesSummary,
  FinanceMatrixDashboard,
  InventorySummary,
  MatrixShare,
  SalesSummary,
} from '#classic/data/reports/finance-matrix/FinanceMatrixDashboard.ts'
import {
  budgetUsage,
  formatCompactAmount,
  hasVariance,
  targetProgress,
  varianceText,
} from '#classic/data/reports/finance-matrix/matrixFigures.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { CallMadeIcon, CallReceivedIcon, ErrorMarkIcon, InfoIcon, StarIcon, WarningIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { Row } from '#kit/layout/Row.tsx'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

const TABS = (['Sales', 'Cash', 'Inventory', 'Expenses'] as const).map((value) => ({
  value,
  label: value,
  testId: `matrix-tab-${value.toLowerCase()}`,
}))
type Tab = (typeof TABS)[number]['value']

export function MatrixTabs({ dashboard: { sales, cash, inventory, expenses } }: { dashboard: FinanceMatrixDashboard }) {
  const [tab, show] = useState<Tab>('Sales')
  return (
    <section className={styles.tabs}>
      <Tabs items={TABS} value={tab} label="Details" onPick={show} />
      {/* Another tab begins at its top. */}
      <div key={tab} className={styles.details} role="tabpanel" aria-label={tab} data-testid="matrix-details">
        <div>
          {tab === 'Sales' && <Sales sales={sales} />}
          {tab === 'Cash' && <Cash cash={cash} />}
          {tab === 'Inventory' && <Inventory inventory={inventory} />}
          {tab === 'Expenses' && <Expenses expenses={expenses} />}
        </div>
      </div>
    </section>
  )
}

const rupees = (amount: number) => `₹${formatCompactAmount(amount)}`

function Sales({ sales }: { sales: SalesSummary }) {
  const { target, totalAmount, topProduct, topProductCount, categoryBreakdown } = sales
  const progress = targetProgress(sales)
  return (
    <>
      {target > 0 && (
        <Progress
          title="Target Progress"
          percent={progress}
          tone={totalAmount >= target ? 'var(--green-live)' : 'var(--navy)'}
          text={`${progress.toFixed(1)}% of ${rupees(target)}`}
        />
      )}
      {topProduct && (
        <Row
          lead={<StarIcon width={24} height={24} color="var(--warn)" aria-hidden="true" />}
          title="Top Selling Product"
          sub={`${topProduct} (${topProductCount} units)`}
        />
      )}
      <Shares all={categoryBreakdown} />
    </>
  )
}

function Cash({ cash }: { cash: CashSummary }) {
  const { openingBalance, totalReceived, totalPaid, variance, recentTransactions } = cash
  const isShort = variance < -0.01
  return (
    <>
      <div className={styles.tiles}>
        <Tile label="Opening" value={rupees(openingBalance)} tone="var(--ink-soft)" />
        <Tile label="Received" value={rupees(totalReceived)} tone="var(--green-live)" />
        <Tile label="Paid" value={rupees(totalPaid)} tone="var(--red-live)" />
      </div>
      {hasVariance(cash) && (
        <p
          className={styles.variance}
          style={toned(isShort ? 'var(--red-live)' : 'var(--green-live)')}
          data-testid="matrix-variance"
        >
          {isShort ? <WarningIcon aria-hidden="true" /> : <InfoIcon aria-hidden="true" />}
          Cash is {isShort ? 'short' : 'over'} by {varianceText(cash)}
        </p>
      )}
      {recentTransactions.length > 0 && <h3>Recent Transactions</h3>}
      {recentTransactions.map(({ id, isIn, description, amount }) => {
        const Icon = isIn ? CallReceivedIcon : CallMadeIcon
        const tone = isIn ? 'var(--green-live)' : 'var(--red-live)'
        return (
          <Row
            key={id}
            line
            lead={<Icon width={20} height={20} color={tone} aria-hidden="true" />}
            title={description}
            side={<Amount text={`${isIn ? '+' : '-'}${rupees(amount)}`} tone={tone} />}
          />
        )
      })}
    </>
  )
}

function Inventory({ inventory }: { inventory: InventorySummary }) {
  const { totalItems, lowStockCount, outOfStockCount, alerts } = inventory
  return (
    <>
      <div className={styles.tiles}>
        <Tile isCount label="In Stock" value={totalItems - lowStockCount - outOfStockCount} tone="var(--green-live)" />
        <Tile isCount label="Low Stock" value={lowStockCount} tone="var(--warn)" />
        <Tile isCount label="Out of Stock" value={outOfStockCount} tone="var(--red-live)" />
      </div>
      {alerts.length > 0 && <h3>Stock Alerts</h3>}
      {alerts.map(({ productId, productName, alertType, currentStock, minimumStock }, at) => {
        const isOut = alertType === 'out_of_stock'
        const Icon = isOut ? ErrorMarkIcon : WarningIcon
        return (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: several shops may lack the same product
            key={`${productId} ${at}`}
            line
            lead={<Icon width={20} height={20} color={isOut ? 'var(--red-live)' : 'var(--warn)'} aria-hidden="true" />}
            title={productName}
            sub={isOut ? 'Out of stock' : `${currentStock}/${minimumStock} remaining`}
          />
        )
      })}
    </>
  )
}

function Expenses({ expenses }: { expenses: ExpensesSummary }) {
  const { budgeted, totalSpent, remaining, categories } = expenses
  return (
    <>
      {budgeted > 0 && (
        <Progress
          title="Budget Usage"
          percent={budgetUsage(expenses)}
          tone={totalSpent > budgeted ? 'var(--red-live)' : 'var(--navy)'}
          text={`${rupees(totalSpent)} of ${rupees(budgeted)} (${rupees(remaining)} remaining)`}
        />
      )}
      <Shares all={categories} />
    </>
  )
}

interface ProgressProps {
  title: string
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

const Shares = ({ all }: { all: readonly MatrixShare[] }) => (
  <>
    {all.length > 0 && <h3>By Category</h3>}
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

interface TileProps {
  label: string
  value: string | number
  tone: string
  /** The figure stands above what it counts. */
  isCount?: boolean
}

const Tile = ({ label, value, tone, isCount }: TileProps) => (
  <div className={styles.tile} style={toned(tone)} data-count={isCount}>
    <span>{label}</span>
    <b>{value}</b>
  </div>
)
