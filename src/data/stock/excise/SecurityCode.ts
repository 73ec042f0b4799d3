/*
 * Turns the server's JSON about bottle codes, and the counts of them, into typed objects. Each
 * reader takes its fields from one JsonFields; some are read and then dropped, so that only the
 * check made by reading them remains. A code needs its id, code, product and status, while counts
 * that are absent become 0.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

const STATUSES = {
  in_stock: 'inStock',
  instock: 'inStock',
  sold: 'sold',
  damaged: 'damaged',
  missing: 'missing',
  returned: 'returned',
} as const

export type SecurityCodeStatus = (typeof STATUSES)[keyof typeof STATUSES]

/** What the state has printed on one bottle, so that a genuine one is known. */
export interface SecurityCode {
  readonly id: string
  readonly securityCode: string
  readonly productId: string
  readonly status: SecurityCodeStatus
  /** "" when it is in no shop. */
  readonly shopId: string
}

export interface SecurityCodeStats {
  readonly totalCodes: number
  readonly inStock: number
  readonly sold: number
  readonly damaged: number
  readonly missing: number
}

/**
 * Case doesn't matter: "InStock" is found as instock. A word that isn't in the table, such as
 * "lost", also becomes inStock.
 */
const readCodeStatus = (text: string): SecurityCodeStatus => {
  // Only the table's own entries are searched, so "constructor" finds nothing, where a plain index
  // would reach an inherited member.
  const found = Object.entries(STATUSES).find(([name]) => name === text.toLowerCase())
  return found?.[1] ?? 'inStock'
}

export function readSecurityCode(e: JsonFields): SecurityCode {
  for (const key of ['received_date', 'sold_date']) e.dateTime(key)
  for (const key of ['warehouse_source', 'batch_number', 'sale_id']) e.text(key)
  e.flag('verified')
  return {
    id: e.required('text', 'id'),
    securityCode: e.required('text', 'security_code'),
    productId: e.required('text', 'product_id'),
    status: readCodeStatus(e.required('text', 'status')),
    shopId: e.text('shop_id') ?? '',
  }
}

export function readCodeStats(e: JsonFields): SecurityCodeStats {
  e.integer('returned')
  return {
    totalCodes: e.integer('total_codes') ?? 0,
    inStock: e.integer('in_stock') ?? 0,
    sold: e.integer('sold') ?? 0,
    damaged: e.integer('damaged') ?? 0,
    missing: e.integer('missing') ?? 0,
  }
}
