import type { JsonFields } from '#core/json/JsonFields.ts'

/** An opening stock that somebody has sent, and that waits for approval. */
export type StockSetupRecord = Readonly<ReturnType<typeof readStockSetupRecord>>

export const readStockSetupRecord = (json: JsonFields) => ({
  id: json.anyText('id') ?? '',
  /** Its id. */
  category: json.anyText('category') ?? '',
  categoryName: json.anyText('category_name') ?? '',
  size: json.anyText('size') ?? '',
  totalItems: json.anyWhole('total_items') ?? 0,
  /** In bottles. */
  totalQuantity: json.anyWhole('total_quantity') ?? 0,
  /** In rupees. */
  totalValue: json.anyNumber('total_value') ?? 0,
  createdByName: json.anyText('created_by_name') ?? '',
  createdAt: json.anyDateTime('created_at'),
})
