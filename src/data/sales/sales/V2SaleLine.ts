import type { DailySalesItem, DailySalesRecord } from './DailySalesRecord.ts'

/** One kind of goods that a sale has sold. */
export interface V2SaleLine {
  readonly record: DailySalesRecord
  readonly item: DailySalesItem
}

/** What the goods are called: by their brand, else by their own name. */
export const brandLabel = ({ item }: V2SaleLine): string => item.brandName || item.productName

/** Brands written in any way are one; goods that nobody has named stay apart. */
export const brandKey = (line: V2SaleLine): string =>
  brandLabel(line) ? `brand:${brandLabel(line).toLowerCase()}` : `product:${line.item.productId}`
