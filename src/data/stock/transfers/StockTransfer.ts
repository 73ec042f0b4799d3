import { isJsonObject, JsonFields, listOf } from '#core/json/JsonFields.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { Dates } from '#l10n/dates/dates.ts'

const transferStatuses = ['pending', 'approved', 'rejected', 'cancelled'] as const
export type StockTransferStatus = (typeof transferStatuses)[number]

/** Bottles on their way from one shop to another. They are the sender's until it is approved. */
export type StockTransfer = Readonly<ReturnType<typeof readStockTransfer>>
export type StockTransferItem = Readonly<ReturnType<typeof readItem>>

/** One product of a request that is still being written. */
export interface StockTransferLine {
  readonly productId: string
  readonly productName: string
  readonly size: string
  /** What the sender had when it was chosen; below 0 when more was sold than anybody knew of. */
  readonly available: number
  readonly quantity: number
}

function readStockTransfer(json: JsonFields) {
  const text = (key: string) => json.anyText(key) ?? ''
  return {
    id: text('id'),
    fromShopId: text('from_shop_id'),
    fromShopName: text('from_shop_name'),
    toShopId: text('to_shop_id'),
    toShopName: text('to_shop_name'),
    /** What people call it. */
    transferRef: text('transfer_ref'),
    status: transferStatuses.find((status) => status === text('status').toLowerCase()) ?? 'pending',
    /** A moment: by its first ten letters a day picked in India would be the one before. */
    transferDate: json.anyDateTime('transfer_date'),
    notes: json.anyText('notes'),
    itemCount: json.anyWhole('item_count') ?? 0,
    totalQuantity: json.anyWhole('total_quantity') ?? 0,
    requestedByName: text('requested_by_name'),
    approvedByName: json.anyText('approved_by_name'),
    rejectReason: json.anyText('reject_reason'),
    createdAt: json.anyDateTime('created_at'),
    /** A list of transfers may come without them. */
    items: json.list('items', readItem, 'skip'),
  }
}

const readItem = (json: JsonFields) => ({
  id: json.anyText('id') ?? '',
  productId: json.anyText('product_id') ?? '',
  productName: json.anyText('product_name') ?? '',
  size: json.anyText('size') ?? '',
  quantity: json.anyWhole('quantity') ?? 0,
  /** What the sender has of it now. */
  currentAvailable: json.anyWhole('current_available') ?? 0,
})

/** Older servers answer the list alone. */
export function readTransfers(json: unknown): StockTransfer[] {
  const list = isJsonObject(json) ? json.transfers : json
  return Array.isArray(list) ? listOf(readStockTransfer, 'skip')(list) : []
}

/** The same for a single one. */
export function readTransfer(json: unknown): StockTransfer {
  const whole = isJsonObject(json) && isJsonObject(json.transfer) ? json.transfer : json
  return readStockTransfer(new JsonFields(whole))
}

type Counted = Pick<StockTransfer, 'itemCount' | 'totalQuantity' | 'items'>

export const lineCount = ({ itemCount, items }: Counted): number => (itemCount > 0 ? itemCount : items.length)

export const bottleCount = ({ totalQuantity, items }: Counted): number =>
  totalQuantity > 0 ? totalQuantity : bottlesOf(items)

/** "05 Mar 2025", the shop's day; "" when nobody knows. */
export function transferDay({ transferDate, createdAt }: StockTransfer, { date }: Dates): string {
  const time = transferDate ?? createdAt
  return time ? date(time, 'dd MMM yyyy', 'india') : ''
}
