/*
 * Defines what an audit holds and converts it from and to the server's JSON. `readAuditSession`
 * reads the whole record and passes the cash and stock parts to readers of their own, while the
 * two `ToJson` functions write those parts back under the server's names. Missing fields mostly
 * get a default, but a value of the wrong kind makes the whole record unreadable. The word and
 * item readers also serve schedules and the list of products to count.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

export type AuditType = 'cash' | 'inventory' | 'combined'
export type AuditStatus = 'pending' | 'in_progress' | 'completed' | 'cancelled' | 'missed'

/** What was counted in the drawer, in rupees. */
export interface CashAuditData {
  readonly expectedAmount: number
  readonly actualAmount: number
  /**
   * Actual less expected, so a negative figure means that money is short.
   */
  readonly variance: number
  /** How many of each, by face value. */
  readonly denominations: Readonly<Record<string, number>>
  readonly varianceReason?: string | undefined
  readonly notes: string | undefined
  readonly isReconciled: boolean
}

/** One product as it was counted. */
export interface InventoryAuditItem {
  readonly productId: string
  readonly productName: string
  readonly sku: string | undefined
  readonly expectedQuantity: number
  readonly actualQuantity: number
  /**
   * In pieces, with the same sign as in the cash: 7 found where 10 were expected is -3.
   */
  readonly variance: number
  /** In rupees. */
  readonly unitPrice: number | undefined
}

export interface InventoryAuditData {
  readonly itemsChecked: number
  /**
   * Counts products, not pieces: one product that is short by three adds one.
   */
  readonly itemsWithVariance: number
  /** In rupees. */
  readonly totalExpectedValue: number
  readonly totalActualValue: number
  readonly items: readonly InventoryAuditItem[]
}

/** One audit, begun or planned. */
export interface AuditSession {
  readonly id: string
  readonly shopId: string
  readonly shopName: string
  readonly type: AuditType
  readonly status: AuditStatus
  readonly auditorId: string | undefined
  readonly auditorName: string | undefined
  /**
   * Always set: a record without this date gets the moment of reading.
   */
  readonly scheduledAt: Date
  readonly startedAt: Date | undefined
  readonly completedAt: Date | undefined
  /**
   * Undefined if the record has no cash part; the sums then take its variance as zero.
   */
  readonly cashAudit: CashAuditData | undefined
  readonly inventoryAudit: InventoryAuditData | undefined
  readonly notes: string | undefined
}

/**
 * Must name every word of `AuditType`: the compiler doesn't notice one left out, and
 * `readAuditType` would then read it as 'cash'.
 */
const TYPES: readonly AuditType[] = ['cash', 'inventory', 'combined']
/**
 * The same goes for `AuditStatus`, where a word left out here would be read as 'pending'.
 */
const STATUSES: readonly AuditStatus[] = ['pending', 'in_progress', 'completed', 'cancelled', 'missed']

/** One of the known words, whatever its case. */
export const oneOf = <Word extends string>(words: readonly Word[], text: string | undefined): Word | undefined =>
  words.find((word) => word === text?.toLowerCase())

/**
 * An unknown type is no error: 'stock' is read as 'cash', and 'COMBINED' as 'combined'.
 */
export const readAuditType = (a: JsonFields): AuditType => oneOf(TYPES, a.text('type')) ?? 'cash'

/**
 * The part readers are declared further down as constants. That works because they are looked up
 * when a record is read, after the module has run.
 */
export const readAuditSession = (a: JsonFields): AuditSession => ({
  id: a.text('id') ?? '',
  shopId: a.text('shop_id') ?? '',
  shopName: a.text('shop_name') ?? '',
  type: readAuditType(a),
  status: oneOf(STATUSES, a.text('status')) ?? 'pending',
  auditorId: a.text('auditor_id'),
  auditorName: a.text('auditor_name'),
  scheduledAt: a.dateTime('scheduled_at') ?? new Date(),
  startedAt: a.dateTime('started_at'),
  completedAt: a.dateTime('completed_at'),
  cashAudit: a.object('cash_audit', readCashAudit),
  inventoryAudit: a.object('inventory_audit', readInventoryAudit),
  notes: a.text('notes'),
})

/**
 * The variance is taken as the server sent it and not worked out again from the two amounts.
 */
const readCashAudit = (c: JsonFields): CashAuditData => ({
  expectedAmount: c.number('expected_amount') ?? 0,
  actualAmount: c.number('actual_amount') ?? 0,
  variance: c.number('variance') ?? 0,
  denominations: c.object('denominations', readDenominations) ?? {},
  varianceReason: c.text('variance_reason'),
  notes: c.text('notes'),
  isReconciled: c.flag('is_reconciled') ?? false,
})

/**
 * The faces are whatever keys the server sent, but each count must be a whole number: { 500: 2.5 }
 * throws, and the whole audit with it.
 */
const readDenominations = (counts: JsonFields) =>
  Object.fromEntries(Object.keys(counts.json).map((face) => [face, counts.required('integer', face)]))

const readInventoryAudit = (i: JsonFields): InventoryAuditData => ({
  itemsChecked: i.integer('items_checked') ?? 0,
  itemsWithVariance: i.integer('items_with_variance') ?? 0,
  totalExpectedValue: i.number('total_expected_value') ?? 0,
  totalActualValue: i.number('total_actual_value') ?? 0,
  items: i.list('items', readInventoryAuditItem),
})

/**
 * Also reads products that are yet to be counted, where a missing actual quantity becomes 0. A
 * missing price stays undefined, so that it can be told from a price of zero.
 */
export const readInventoryAuditItem = (i: JsonFields): InventoryAuditItem => ({
  productId: i.text('product_id') ?? '',
  productName: i.text('product_name') ?? '',
  sku: i.text('sku'),
  expectedQuantity: i.integer('expected_quantity') ?? 0,
  actualQuantity: i.integer('actual_quantity') ?? 0,
  variance: i.integer('variance') ?? 0,
  unitPrice: i.number('unit_price'),
})

/**
 * Empty texts go out as null, because JSON drops a key whose value is undefined.
 */
export const cashAuditToJson = (cash: CashAuditData) => ({
  expected_amount: cash.expectedAmount,
  actual_amount: cash.actualAmount,
  variance: cash.variance,
  denominations: cash.denominations,
  variance_reason: cash.varianceReason ?? null,
  notes: cash.notes ?? null,
  is_reconciled: cash.isReconciled,
})

/** What a count finds lies in `items`; the server expects the first sums beside it, and works them out by itself. */
export const inventoryAuditToJson = (stock: InventoryAuditData) => ({
  total_items_expected: 0,
  total_items_counted: 0,
  variances: [],
  matching_items: 0,
  missing_items: 0,
  excess_items: 0,
  accuracy: 100,
  items_checked: stock.itemsChecked,
  items_with_variance: stock.itemsWithVariance,
  total_expected_value: stock.totalExpectedValue,
  total_actual_value: stock.totalActualValue,
  items: stock.items.map((item) => ({
    product_id: item.productId,
    product_name: item.productName,
    category: null,
    sku: item.sku ?? null,
    expected_quantity: item.expectedQuantity,
    actual_quantity: item.actualQuantity,
    variance: item.variance,
    unit_price: item.unitPrice ?? null,
    notes: null,
    counted_at: null,
  })),
})
