import { isJsonObject } from '#core/json/JsonFields.ts'
import type { StockJaanch } from '#data/stock/register/StockJaanch.ts'

/** What a new shop needs, in the order in which it is shown. */
export const setupKadam = ['stock', 'team', 'bank', 'bikri'] as const
export type SetupKadam = (typeof setupKadam)[number]

/** How the card asks. Whatever fails counts as "nothing yet". */
export interface SetupReads {
  readonly productCount: (shopId: string) => Promise<number>
  readonly userCount: () => Promise<number>
  readonly bankCount: () => Promise<number>
  /** The server's own answer to a search for approved sales: of one shop, or of all. */
  readonly approvedSales: (shopId: string | undefined) => Promise<unknown>
  /** "applied", "submitted" or another; "" when nobody knows. */
  readonly stockStatus: (shopId: string) => Promise<string>
}

/** Older servers name the list differently, or only say how many there are. */
export function hasApprovedSale(reply: unknown): boolean {
  if (!isJsonObject(reply)) return false
  const list = ['records', 'daily_sales', 'data', 'items'].map((key) => reply[key]).find(Array.isArray)
  if (list) return list.length > 0
  const counts = [reply.total_count, reply.total].map(wholeNumber)
  return (counts.find((count) => count !== undefined) ?? 0) >= 1
}

const wholeNumber = (value: unknown): number | undefined => {
  if (typeof value === 'number') return value
  return typeof value === 'string' && /^\s*[+-]?\d+\s*$/.test(value) ? Number(value) : undefined
}

export function stockJaanchOf(status: string, productCount: number, wasSent: boolean): StockJaanch {
  if (status === 'applied') return 'lagGaya'
  if (status === 'submitted') return 'parkhiKePaas'
  if (status) return 'nahiBheja'
  if (productCount >= 1) return 'lagGaya'
  return wasSent ? 'parkhiKePaas' : 'nahiBheja'
}
