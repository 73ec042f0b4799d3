import type { DailySalesItem, DailySalesRecord } from './DailySalesRecord.ts'

/** One kind of goods that a sale has sold. */
export interface V2SaleLine {
  readonly record: DailySalesRecord
  readonly item: DailySalesItem
}

export const totalQuantity = (lines: readonly V2SaleLine[]): number =>
  lines.reduce((sum, { item }) => sum + item.quantity, 0)
