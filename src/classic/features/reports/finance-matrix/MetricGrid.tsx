import type { ReactNode } from 'react'
import type { FinanceMatrixDashboard } from '#classic/data/reports/finance-matrix/FinanceMatrixDashboard.ts'
import {
  budgetUsage,
  formatCompactAmount,
  hasVariance,
  varianceStatus,
  varianceText,
} from '#classic/data/reports/finance-matrix/matrixFigures.ts'
import { ReceiptIcon, StockIcon, TrendIcon, WalletIcon } from '#kit/icons.ts'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

/** The four sides of the firm's money. */
export function MetricGrid({ dashboard: { sales, cash, inventory, expenses } }: { dashboard: FinanceMatrixDashboard }) {
  const { outOfStockCount, lowStockCount, expiringCount } = inventory
  const alerts = outOfStockCount + lowStockCount + expiringCount
  return (
    <div className={styles.grid}>
      <Metric
        title="Sales"
        value={`₹${formatCompactAmount(sales.totalAmount)}`}
        icon={<TrendIcon />}
        tone="var(--green-live)"
        sub={`${sales.transactionCount} transactions`}
        change={sales.growthPercent}
      />
      <Metric
        title="Cash Balance"
        value={`₹${formatCompactAmount(cash.actualBalance)}`}
        icon={<WalletIcon />}
        tone={hasVariance(cash) ? 'var(--warn)' : 'var(--navy)'}
        sub={varianceStatus(cash) === 'balanced' ? 'Reconciled' : `Variance: ${varianceText(cash)}`}
      />
      <Metric
        title="Inventory"
        value={`${inventory.totalItems} Items`}
        icon={<StockIcon />}
        tone={outOfStockCount < 1 ? 'var(--blue)' : 'var(--red-live)'}
        sub={alerts < 1 ? 'All stocked' : `${alerts} alerts`}
      />
      <Metric
        title="Expenses"
        value={`₹${formatCompactAmount(expenses.totalSpent)}`}
        icon={<ReceiptIcon />}
        tone={expenses.totalSpent > expenses.budgeted ? 'var(--red-live)' : 'var(--warn)'}
        sub={expenses.budgeted > 0 ? `${budgetUsage(expenses).toFixed(0)}% of budget` : 'No budget set'}
        change={expenses.changePercent}
      />
    </div>
  )
}

interface MetricProps {
  title: string
  value: string
  icon: ReactNode
  tone: string
  sub: string
  /** Since the period before, in percent. */
  change?: number
}

const Metric = ({ title, value, icon, tone, sub, change }: MetricProps) => (
  <div className={styles.metric} style={toned(tone)} data-testid={`matrix-metric-${title.toLowerCase()}`}>
    <p className={styles.metricHead}>
      <span className={styles.icon} aria-hidden="true">
        {icon}
      </span>
      {change !== undefined && (
        <span className={styles.change} data-down={change < 0 || undefined}>
          {change >= 0 && '+'}
          {change.toFixed(1)}%
        </span>
      )}
    </p>
    <p className={styles.soft}>{title}</p>
    <b>{value}</b>
    <p className={styles.toned}>{sub}</p>
  </div>
)
