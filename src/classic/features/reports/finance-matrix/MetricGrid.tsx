/*
 * Draws four tiles from one dashboard: sales, cash, inventory and expenses. MetricGrid decides the
 * wording and tone of each, mostly through the shared figure helpers, and Metric only sets them
 * out. Sales and expenses also pass a change since the period before; the other two have none, and
 * their corner stays empty.
 */
import type { ReactNode } from 'react'
import type { FinanceMatrixDashboard } from '#data/money/finance-matrix/FinanceMatrixDashboard.ts'
import {
  budgetUsage,
  formatCompactAmount,
  hasVariance,
  varianceStatus,
  varianceText,
} from '#data/money/finance-matrix/matrixFigures.ts'
import { ReceiptIcon, StockIcon, TrendIcon, WalletIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

/** The four sides of the firm's money. */
export function MetricGrid({ dashboard: { sales, cash, inventory, expenses } }: { dashboard: FinanceMatrixDashboard }) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const { outOfStockCount, lowStockCount, expiringCount } = inventory
  // A plain sum: 2 out of stock, 5 low and 1 expiring make 8 alerts. A product that is counted
  // under two of these is counted twice here.
  const alerts = outOfStockCount + lowStockCount + expiringCount
  // Zero alerts alone doesn't mean a full stock, because a firm without items has none either.
  // That is why the tile uses this text only when totalItems is above zero, and otherwise says
  // there is no data.
  const stock = alerts < 1 ? t.allStocked : t.alerts(alerts)
  return (
    <div className={styles.grid}>
      <Metric
        id="sales"
        title={common.sales}
        value={`₹${formatCompactAmount(sales.totalAmount)}`}
        icon={<TrendIcon />}
        tone="var(--green-live)"
        sub={t.transactions(sales.transactionCount)}
        change={sales.growthPercent}
      />
      <Metric
        id="cash balance"
        title={t.cashBalance}
        value={`₹${formatCompactAmount(cash.actualBalance)}`}
        icon={<WalletIcon />}
        tone={hasVariance(cash) ? 'var(--warn)' : 'var(--navy)'}
        sub={varianceStatus(cash) === 'balanced' ? t.reconciled : t.varianceOf(varianceText(cash))}
      />
      <Metric
        id="inventory"
        title={t.inventory}
        value={t.stockedItems(inventory.totalItems)}
        icon={<StockIcon />}
        tone={outOfStockCount < 1 ? 'var(--blue)' : 'var(--red-live)'}
        sub={inventory.totalItems > 0 ? stock : t.noData}
      />
      <Metric
        id="expenses"
        title={t.expenses}
        value={`₹${formatCompactAmount(expenses.totalSpent)}`}
        icon={<ReceiptIcon />}
        tone={expenses.totalSpent > expenses.budgeted ? 'var(--red-live)' : 'var(--warn)'}
        sub={expenses.budgeted > 0 ? t.ofBudget(budgetUsage(expenses).toFixed(0)) : t.noBudget}
        change={expenses.changePercent}
      />
    </div>
  )
}

interface MetricProps {
  /**
   * Goes into the test id as it stands, spaces included: "cash balance" gives "matrix-metric-cash
   * balance".
   */
  id: string
  title: string
  value: string
  icon: ReactNode
  tone: string
  sub: string
  /** Since the period before, in percent. */
  change?: number
}

/**
 * A missing change and a change of zero differ: the first draws nothing, the second "+0.0%". A
 * plus is added by hand, while a minus comes with the number, so 12.34 reads "+12.3%" and -3.2
 * reads "-3.2%". For a change that isn't negative, data-down becomes undefined and is left off; as
 * false it would be written out, and a style that looks only for the attribute would match.
 */
const Metric = ({ id, title, value, icon, tone, sub, change }: MetricProps) => (
  <div className={styles.metric} style={toned(tone)} data-testid={`matrix-metric-${id}`}>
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
