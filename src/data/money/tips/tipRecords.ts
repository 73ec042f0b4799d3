/*
 * Reads the server's snake_case records of tips, pools and payouts into camelCase ones. The
 * readers are the one definition: the exported types are taken from what they return, so a field
 * added to a reader is in its type at once. The readers of pools, payouts and summaries pass
 * smaller readers on for the lists inside them. A missing field either gets a default or stays
 * absent, and the choice matters to callers: absent means that the server didn't say.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { knownWord } from '#core/text/knownWord.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'

/**
 * `PayoutStatus` is made from these keys, so a new status is added here. `AFTER` in `TipsState.ts`
 * has to be looked at too, as it tells which statuses count as a step done.
 */
const PAYOUT_STATUSES = { pending: '', approved: '', processing: '', paid: '', cancelled: '' } as const
export type PayoutStatus = keyof typeof PAYOUT_STATUSES

/**
 * Upper and lower case make no difference to the lookup, but an underscore does: "HOURSWORKED" is
 * read as `hoursWorked`, while "hours_worked" isn't found and becomes `equal`.
 */
const DISTRIBUTION_METHODS = { equal: '', hoursWorked: '', salesBased: '', pointsBased: '' } as const
const POOL_TYPES = { individual: '', pooled: '', hybrid: '' } as const

/** What customers have given, once. All amounts are in rupees. */
export type TipEntry = Readonly<ReturnType<typeof readTipEntry>>
/** Tips of some days that are shared among several. */
export type TipPool = Readonly<ReturnType<typeof readTipPool>>
export type TipPoolEmployee = Readonly<ReturnType<typeof readTipPoolEmployee>>
/** Shares that are paid out together. */
export type TipPayout = Readonly<ReturnType<typeof readTipPayout>>
export type TipsSummary = Readonly<ReturnType<typeof readTipsSummary>>

/** A wrong kind anywhere fails the record, also where no screen shows the field: a half-read amount would mislead. */
export const readTipEntry = (tip: JsonFields) => ({
  id: tip.text('id') ?? '',
  shopId: tip.text('shop_id') ?? '',
  employeeId: tip.text('employee_id'),
  employeeName: tip.text('employee_name'),
  amount: tip.number('amount') ?? 0,
  createdAt: timeOf(tip, 'created_at'),
  saleId: tip.text('sale_id'),
  customerId: tip.text('customer_id'),
  customerName: tip.text('customer_name'),
  notes: tip.text('notes'),
  isPooled: tip.flag('is_pooled') ?? false,
  poolId: tip.text('pool_id'),
  createdBy: tip.text('created_by') ?? '',
})

/**
 * An empty record is an eligible employee with 1 point. Since `??` replaces just null and
 * undefined, a 0 or a false that the server did send is kept.
 */
export const readTipPoolEmployee = (one: JsonFields) => ({
  id: one.text('id') ?? '',
  poolId: one.text('pool_id') ?? '',
  employeeId: one.text('employee_id') ?? '',
  employeeName: one.text('employee_name') ?? '',
  points: one.number('points') ?? 1,
  hoursWorked: one.number('hours_worked') ?? 0,
  salesAmount: one.number('sales_amount') ?? 0,
  shareAmount: one.number('share_amount') ?? 0,
  isEligible: one.flag('is_eligible') ?? true,
})

/**
 * The type has two fallbacks: a pool without one is `pooled`, but one with an unknown word, such
 * as "other", is `individual`. An employee or entry that can't be read fails the pool around it.
 */
export const readTipPool = (pool: JsonFields) => ({
  id: pool.text('id') ?? '',
  shopId: pool.text('shop_id') ?? '',
  name: pool.text('name') ?? 'Tip Pool',
  type: knownWord(POOL_TYPES, pool.text('type') ?? 'pooled', 'individual'),
  distributionMethod: knownWord(DISTRIBUTION_METHODS, pool.text('distribution_method'), 'equal'),
  totalAmount: pool.number('total_amount') ?? 0,
  periodStart: dayIn(pool, 'period_start'),
  periodEnd: dayIn(pool, 'period_end'),
  isClosed: pool.flag('is_closed') ?? false,
  closedAt: pool.dateTime('closed_at'),
  closedBy: pool.text('closed_by'),
  createdAt: timeOf(pool, 'created_at'),
  employees: pool.list('employees', readTipPoolEmployee),
  entries: pool.list('entries', readTipEntry),
})

/**
 * One employee's share within a payout. It has its own paid flag and time, apart from the status
 * of the payout.
 */
const readTipPayoutItem = (item: JsonFields) => ({
  id: item.text('id') ?? '',
  payoutId: item.text('payout_id') ?? '',
  employeeId: item.text('employee_id') ?? '',
  employeeName: item.text('employee_name') ?? '',
  amount: item.number('amount') ?? 0,
  hoursWorked: item.number('hours_worked') ?? 0,
  salesAmount: item.number('sales_amount') ?? 0,
  points: item.number('points') ?? 1,
  isPaid: item.flag('is_paid') ?? false,
  paidAt: item.dateTime('paid_at'),
  paymentMethod: item.text('payment_method'),
})

/**
 * A status that isn't known, such as "soon", is read as `pending`, for which `TipsState` offers
 * approval as the usual step. The count must be whole: 3 is read, 2.5 throws. `paidBy` gets no
 * default, because `TipsState` compares it with the signed-in user to tell whose payment it was.
 */
export const readTipPayout = (payout: JsonFields) => ({
  id: payout.text('id') ?? '',
  shopId: payout.text('shop_id') ?? '',
  poolId: payout.text('pool_id'),
  status: knownWord(PAYOUT_STATUSES, payout.text('status'), 'pending'),
  totalAmount: payout.number('total_amount') ?? 0,
  employeeCount: payout.integer('employee_count') ?? 0,
  periodStart: dayIn(payout, 'period_start'),
  periodEnd: dayIn(payout, 'period_end'),
  createdAt: timeOf(payout, 'created_at'),
  createdBy: payout.text('created_by') ?? '',
  createdByName: payout.text('created_by_name'),
  approvedAt: payout.dateTime('approved_at'),
  approvedBy: payout.text('approved_by'),
  paidAt: payout.dateTime('paid_at'),
  paidBy: payout.text('paid_by'),
  notes: payout.text('notes'),
  items: payout.list('items', readTipPayoutItem),
})

/**
 * The split and payout figures have no default, so a screen can tell "not sent" from a real 0. The
 * total and the count fall back to 0.
 */
const readEmployeeTipSummary = (one: JsonFields) => ({
  employeeId: one.text('employee_id'),
  employeeName: one.text('employee_name') ?? '',
  totalEarned: one.number('total_earned') ?? 0,
  individualTips: one.number('individual_tips'),
  pooledShare: one.number('pooled_share'),
  tipCount: one.integer('tip_count') ?? 0,
  pendingPayout: one.number('pending_payout'),
  paidPayout: one.number('paid_payout'),
})

/**
 * The average alone among these amounts stays absent when it isn't sent: a 0 would read as a real
 * average beside a total that isn't 0.
 */
export const readTipsSummary = (summary: JsonFields) => ({
  totalTips: summary.number('total_tips') ?? 0,
  pooledTips: summary.number('pooled_tips') ?? 0,
  individualTips: summary.number('individual_tips') ?? 0,
  totalEntries: summary.integer('total_entries') ?? 0,
  avgTipAmount: summary.number('avg_tip_amount'),
  pendingPayouts: summary.number('pending_payouts') ?? 0,
  paidPayouts: summary.number('paid_payouts') ?? 0,
  periodStart: dayIn(summary, 'period_start'),
  periodEnd: dayIn(summary, 'period_end'),
  byEmployee: summary.list('by_employee', readEmployeeTipSummary),
})

/**
 * A record without a time gets the moment of reading, so two reads of it differ. That is for a
 * missing value; one that is there but is no time, such as "yesterday", makes the record
 * unreadable.
 */
const timeOf = (fields: JsonFields, key: string): Date => fields.dateTime(key) ?? new Date()
/** The shop's, wherever its owner is. */
const dayIn = (fields: JsonFields, key: string): IsoDay =>
  dayOf(fields.text(key) ?? '', businessToday) ?? businessToday()
