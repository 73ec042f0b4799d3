/*
 * Turns the server's JSON about one period into typed figures that the rest of the app can use
 * without asking what arrived. The main reader passes each section to a reader of its own, and
 * these take single values through three small helpers that put a default where a value is absent.
 * The types are derived from what the readers return, so a field added to a reader is in its type
 * at once. Nothing here catches an error, so one thrown in a nested reader ends the whole reading.
 */
import { JsonFields, type Read } from '#core/json/JsonFields.ts'

/**
 * Sales, cash, stock and expenses of one period, in rupees. It is read strictly: a figure of another kind makes all of
 * it unreadable, since the others would be believed.
 */
export type FinanceMatrixDashboard = Readonly<ReturnType<typeof readFinanceMatrixDashboard>>
/**
 * Readonly reaches only the first level: the entries inside categoryBreakdown keep writable fields
 * as far as the type goes.
 */
export type SalesSummary = Readonly<ReturnType<typeof readSales>>
export type CashSummary = Readonly<ReturnType<typeof readCash>>
export type InventorySummary = Readonly<ReturnType<typeof readInventory>>
export type ExpensesSummary = Readonly<ReturnType<typeof readExpenses>>
export type MatrixInsight = Readonly<ReturnType<typeof readMatrixInsight>>
/** A part of a whole, such as one kind of goods. */
export interface MatrixShare {
  /**
   * The categories of both sales and expenses fit this shape, since their readers give name,
   * amount and percentage alike.
   */
  readonly name: string
  readonly amount: number
  readonly percentage: number
}

/**
 * A fraction isn't rounded: a transaction_count of 2.5 throws.
 */
const count = (fields: JsonFields, key: string) => fields.integer(key) ?? 0
/**
 * Takes fractions, but no digits in quotes: a total_amount of "500" throws instead of becoming
 * 500.
 */
const amount = (fields: JsonFields, key: string) => fields.number(key) ?? 0
/**
 * A caller names a default where a missing word still needs a meaning, as "pending" for a status.
 * Fields that may stay absent call fields.text directly.
 */
const text = (fields: JsonFields, key: string, otherwise = '') => fields.text(key) ?? otherwise

/**
 * The four sections are there in each result, so sales.totalAmount can be read without a check.
 * generatedAt and shopId have no default and may be absent.
 */
export const readFinanceMatrixDashboard = (dashboard: JsonFields) => {
  /** A section that is missing is all zeros. */
  const section = <T>(key: string, read: Read<T>) => dashboard.object(key, read) ?? read(new JsonFields({}))
  // The section readers are constants declared further down. Naming them here works because they
  // are looked up when this function is called, after the module has loaded.
  return {
    sales: section('sales', readSales),
    cash: section('cash', readCash),
    inventory: section('inventory', readInventory),
    expenses: section('expenses', readExpenses),
    insights: dashboard.list('insights', readMatrixInsight),
    generatedAt: dashboard.dateTime('generated_at'),
    period: text(dashboard, 'period', 'today'),
    shopId: dashboard.text('shop_id'),
  }
}

/**
 * Averages, growth and percentages are taken as sent, not worked out from the totals beside them.
 * A category's name comes from the key "category" here, but from "name" in readExpenses.
 */
const readSales = (sales: JsonFields) => ({
  totalAmount: amount(sales, 'total_amount'),
  transactionCount: count(sales, 'transaction_count'),
  averageTransaction: amount(sales, 'average_transaction'),
  target: amount(sales, 'target'),
  previousPeriod: amount(sales, 'previous_period'),
  growthPercent: amount(sales, 'growth_percent'),
  hourlyBreakdown: sales.list('hourly_breakdown', (hour) => ({
    hour: count(hour, 'hour'),
    value: amount(hour, 'value'),
    count: count(hour, 'count'),
  })),
  categoryBreakdown: sales.list('category_breakdown', (category) => ({
    name: text(category, 'category'),
    amount: amount(category, 'amount'),
    count: count(category, 'count'),
    percentage: amount(category, 'percentage'),
  })),
  topProduct: text(sales, 'top_product'),
  topProductCount: count(sales, 'top_product_count'),
})

/**
 * The variance is the server's own figure: with 10,000 expected and 9,500 counted it is -500. A
 * transaction without a type counts as money in. The breakdown gets no zeros when it is missing,
 * so callers must expect none.
 */
const readCash = (cash: JsonFields) => ({
  openingBalance: amount(cash, 'opening_balance'),
  totalReceived: amount(cash, 'total_received'),
  totalPaid: amount(cash, 'total_paid'),
  expectedBalance: amount(cash, 'expected_balance'),
  actualBalance: amount(cash, 'actual_balance'),
  /** How much more was counted than expected. */
  variance: amount(cash, 'variance'),
  recentTransactions: cash.list('recent_transactions', (entry) => ({
    id: text(entry, 'id'),
    isIn: text(entry, 'type', 'in') === 'in',
    description: text(entry, 'description'),
    amount: amount(entry, 'amount'),
    timestamp: entry.dateTime('timestamp'),
    reference: entry.text('reference'),
  })),
  breakdown: cash.object('breakdown', readBreakdown),
  lastReconciliationStatus: text(cash, 'last_reconciliation_status', 'pending'),
})

/**
 * The keys are whatever notes arrive, not a fixed list, so a new denomination needs no change
 * here. { 500: 3 } stays as it is, while 2.5 notes throw.
 */
const readBreakdown = (breakdown: JsonFields) => ({
  denominations: breakdown.object('denominations', (notes) =>
    Object.fromEntries(Object.keys(notes.json).map((note) => [note, notes.required('integer', note)])),
  ),
  totalCounted: amount(breakdown, 'total_counted'),
})

/**
 * healthScore subtracts both lowStockCount and outOfStockCount from totalItems, so an item counted
 * in both would weigh twice. Alert types and severities stay plain text, so an unknown word
 * passes.
 */
const readInventory = (inventory: JsonFields) => ({
  totalItems: count(inventory, 'total_items'),
  totalValue: amount(inventory, 'total_value'),
  lowStockCount: count(inventory, 'low_stock_count'),
  outOfStockCount: count(inventory, 'out_of_stock_count'),
  expiringCount: count(inventory, 'expiring_count'),
  alerts: inventory.list('alerts', (alert) => ({
    productId: text(alert, 'product_id'),
    productName: text(alert, 'product_name'),
    alertType: text(alert, 'alert_type', 'low_stock'),
    currentStock: count(alert, 'current_stock'),
    minimumStock: count(alert, 'minimum_stock'),
    expiryDate: alert.dateTime('expiry_date'),
    severity: text(alert, 'severity', 'medium'),
  })),
  categoryStocks: inventory.list('category_stocks', (stock) => ({
    category: text(stock, 'category'),
    itemCount: count(stock, 'item_count'),
    value: amount(stock, 'value'),
    lowStockCount: count(stock, 'low_stock_count'),
  })),
  turnoverRate: amount(inventory, 'turnover_rate'),
})

/**
 * A missing budget reads as 0, which budgetUsage and healthScore take as "no budget", not as one
 * that is overspent.
 */
const readExpenses = (expenses: JsonFields) => ({
  totalSpent: amount(expenses, 'total_spent'),
  budgeted: amount(expenses, 'budgeted'),
  remaining: amount(expenses, 'remaining'),
  categories: expenses.list('categories', (category) => ({
    name: text(category, 'name'),
    amount: amount(category, 'amount'),
    budget: amount(category, 'budget'),
    percentage: amount(category, 'percentage'),
  })),
  recentExpenses: expenses.list('recent_expenses', (expense) => ({
    id: text(expense, 'id'),
    category: text(expense, 'category'),
    description: text(expense, 'description'),
    amount: amount(expense, 'amount'),
    date: expense.dateTime('date'),
    vendorName: expense.text('vendor_name'),
    status: text(expense, 'status', 'pending'),
  })),
  previousPeriod: amount(expenses, 'previous_period'),
  changePercent: amount(expenses, 'change_percent'),
})

/**
 * Serves the dashboard's own list and the separate request for insights, so both give the same
 * shape. The metadata is handed on raw, with none of its fields checked.
 */
export const readMatrixInsight = (insight: JsonFields) => ({
  id: text(insight, 'id'),
  type: text(insight, 'type', 'info'),
  title: text(insight, 'title'),
  description: text(insight, 'description'),
  /** "critical", "warning", "success"; everything else only informs. */
  severity: text(insight, 'severity', 'info'),
  actionUrl: insight.text('action_url'),
  metadata: insight.object('metadata', ({ json }) => json),
  generatedAt: insight.dateTime('generated_at'),
})
