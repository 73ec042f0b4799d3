/*
 * Reads the server's summary into plain objects, each part by a small reader of its own that
 * `readDashboardSummary` puts together. The types are derived from what the readers return, so a
 * field added to a reader is in its type at once. Missing counts and amounts become 0 and most
 * missing texts become empty, while the times are required. Where absence means something, the
 * field stays undefined instead.
 */
import { JsonFields, type Read } from '#core/json/JsonFields.ts'

/** What the shops' sales, cash and stock of some days come to. Amounts are in rupees. */
export type DashboardSummary = Readonly<ReturnType<typeof readDashboardSummary>>

export const readDashboardSummary = (summary: JsonFields) => ({
  todaysSales: orEmpty(summary, 'todays_sales', readSalesStats),
  todaysReturns: orEmpty(summary, 'todays_returns', readReturnsStats),
  pendingSales: count(summary, 'pending_sales'),
  pendingReturns: count(summary, 'pending_returns'),
  totalRevenue: amount(summary, 'total_revenue'),
  totalDue: amount(summary, 'total_due'),
  ...readPaid(summary),
  expenseAmount: amount(summary, 'expense_amount'),
  purchaseAmount: amount(summary, 'purchase_amount'),
  purchaseCount: count(summary, 'purchase_count'),
  uniqueProductsSold: count(summary, 'unique_products_sold'),
  totalStockedProducts: count(summary, 'total_stocked_products'),
  /** The sizes that stand on the shelves, and those of which something was sold. */
  stockedSizeBuckets: summary.texts('stocked_size_buckets'),
  coveredSizeBuckets: summary.texts('covered_size_buckets'),
  shopSummaries: summary.list('shop_summaries', readShopSummary),
  topProducts: summary.list('top_products', readTopProduct),
  recentSales: summary.list('recent_sales', readRecentSale),
  generatedAt: summary.required('dateTime', 'generated_at'),
  teamStatus: summary.object('team_status', readTeamStatus),
  roleContext: summary.object('role_context', readRoleContext),
  myStatus: summary.object('my_status', (mine) => ({ ...readSubmission(mine), shopName: mine.text('shop_name') })),
})

/**
 * Missing is 0, but a fraction isn't rounded: a `purchase_count` of 1.5 makes the reading throw.
 */
const count = (fields: JsonFields, key: string) => fields.integer(key) ?? 0
/**
 * For whatever may have a fraction, such as 8220.5 rupees.
 */
const amount = (fields: JsonFields, key: string) => fields.number(key) ?? 0
/**
 * Afterwards a missing text and an empty one look the same. Fields for which that matters call
 * `fields.text` themselves and keep the undefined.
 */
const text = (fields: JsonFields, key: string) => fields.text(key) ?? ''
/**
 * Runs the same reader over an object without fields, so the zeros needn't be written down a
 * second time. It suits only readers without a required field: `readRecentSale` would throw here
 * for want of `created_at`.
 */
const orEmpty = <T>(fields: JsonFields, key: string, read: Read<T>): T =>
  fields.object(key, read) ?? read(new JsonFields({}))

/**
 * Spread into the whole summary and into each shop's, so both have the same four names at their
 * top level.
 */
const readPaid = (fields: JsonFields) => ({
  cashAmount: amount(fields, 'cash_amount'),
  cardAmount: amount(fields, 'card_amount'),
  upiAmount: amount(fields, 'upi_amount'),
  creditAmount: amount(fields, 'credit_amount'),
})

export type DailySalesStats = Readonly<ReturnType<typeof readSalesStats>>
/**
 * `pendingSales` here is the one inside `todays_sales`. The summary has another from its own top
 * level, and neither is worked out from the other.
 */
const readSalesStats = (sales: JsonFields) => ({
  totalSales: count(sales, 'total_sales'),
  totalAmount: amount(sales, 'total_amount'),
  approvedSales: count(sales, 'approved_sales'),
  approvedAmount: amount(sales, 'approved_amount'),
  pendingSales: count(sales, 'pending_sales'),
  pendingAmount: amount(sales, 'pending_amount'),
})

export type DailyReturnsStats = Readonly<ReturnType<typeof readReturnsStats>>
const readReturnsStats = (returns: JsonFields) => ({
  totalReturns: count(returns, 'total_returns'),
  totalAmount: amount(returns, 'total_amount'),
  approvedReturns: count(returns, 'approved_returns'),
  approvedAmount: amount(returns, 'approved_amount'),
  pendingReturns: count(returns, 'pending_returns'),
  pendingAmount: amount(returns, 'pending_amount'),
})

export type ShopSummary = Readonly<ReturnType<typeof readShopSummary>>
const readShopSummary = (shop: JsonFields) => ({
  shopId: text(shop, 'shop_id'),
  shopName: text(shop, 'shop_name'),
  totalSales: count(shop, 'total_sales'),
  totalAmount: amount(shop, 'total_amount'),
  pendingSales: count(shop, 'pending_sales'),
  pendingAmount: amount(shop, 'pending_amount'),
  ...readPaid(shop),
  salesmanName: text(shop, 'salesman_name'),
})

export type TopProductSummary = Readonly<ReturnType<typeof readTopProduct>>
/**
 * `imageUrl` stays undefined without a picture; an empty text would pass for an address.
 */
const readTopProduct = (product: JsonFields) => ({
  productId: text(product, 'product_id'),
  productName: text(product, 'product_name'),
  imageUrl: product.text('image_url'),
  brandName: text(product, 'brand_name'),
  categoryName: text(product, 'category_name'),
  totalQuantity: count(product, 'total_quantity'),
  totalAmount: amount(product, 'total_amount'),
})

export type RecentSaleActivity = Readonly<ReturnType<typeof readRecentSale>>
/**
 * `createdAt` is the one field without a fallback: no made-up time could stand for it.
 */
const readRecentSale = (sale: JsonFields) => ({
  id: text(sale, 'id'),
  type: text(sale, 'type'),
  number: text(sale, 'number'),
  shopName: text(sale, 'shop_name'),
  salesmanName: text(sale, 'salesman_name'),
  amount: amount(sale, 'amount'),
  status: text(sale, 'status'),
  createdAt: sale.required('dateTime', 'created_at'),
})

/** What the caller's role may see and do. */
export type RoleContext = Readonly<ReturnType<typeof readRoleContext>>
/**
 * A right that the server doesn't mention is false, so an incomplete answer hides things rather
 * than offering them.
 */
const readRoleContext = (role: JsonFields) => ({
  role: text(role, 'role'),
  displayRole: text(role, 'display_role'),
  showAllShops: role.flag('show_all_shops') ?? false,
  showTeamTracker: role.flag('show_team_tracker') ?? false,
  showApprovals: role.flag('show_approvals') ?? false,
  canApprove: role.flag('can_approve') ?? false,
  canRevert: role.flag('can_revert') ?? false,
})

/** Whether somebody has sent in the day's sale: "submitted" or "missing", and how his sheet stands. */
export type SalesmanSubmissionStatus = Readonly<ReturnType<typeof readSubmission>>
/**
 * Without a status the person counts as "missing", not as unknown. `recordStatus` stays undefined
 * if the server names none, so no state of the sheet is invented.
 */
const readSubmission = (submission: JsonFields) => ({
  salesmanName: text(submission, 'salesman_name'),
  status: submission.text('status') ?? 'missing',
  recordStatus: submission.text('record_status'),
  totalAmount: amount(submission, 'total_amount'),
})
/**
 * Written by hand, because `readDashboardSummary` adds the shop's name to a submission in place.
 * Whoever changes one must change the other.
 */
export type MySubmissionStatus = SalesmanSubmissionStatus & { readonly shopName: string | undefined }

export type ShopSubmissionSummary = Readonly<ReturnType<typeof readShopSubmissions>>
const readShopSubmissions = (shop: JsonFields) => ({
  shopName: text(shop, 'shop_name'),
  submittedCount: count(shop, 'submitted_count'),
  missingCount: count(shop, 'missing_count'),
  salesmen: shop.list('salesmen', readSubmission),
})

export type TeamSubmissionStatus = Readonly<ReturnType<typeof readTeamStatus>>
/**
 * The totals are taken as they come and not added up from `shops`, so nothing here makes the two
 * agree. The rate is read as an amount because it may have a fraction.
 */
const readTeamStatus = (team: JsonFields) => ({
  date: text(team, 'date'),
  totalSalesmen: count(team, 'total_salesmen'),
  totalSubmitted: count(team, 'total_submitted'),
  totalMissing: count(team, 'total_missing'),
  submissionRate: amount(team, 'submission_rate'),
  shops: team.list('shops', readShopSubmissions),
})
