import type { JsonFields } from '#core/json/JsonFields.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { timesRate } from './saleMoney.ts'

interface Goods {
  readonly id: string
  readonly name: string
  readonly size: string
  /** In rupees. */
  readonly sellingPrice: number
  readonly mrp?: number
  readonly currentStock?: number | undefined
}

/** A row that the pages lack, from the shop's inventory. It is kept and sent in this form. */
export type AddedItem = ReturnType<typeof addedItem>
export const addedItem = (
  { mrp = 0, ...goods }: Goods,
  quantity: number,
  category: string,
  rowId: string = crypto.randomUUID(),
) => ({
  product_id: goods.id,
  brand_name: goods.name,
  size: goods.size,
  category,
  quantity,
  rate: priceOf({ ...goods, mrp }),
  amount: timesRate(quantity, priceOf({ ...goods, mrp })),
  opening_stock: goods.currentStock ?? 0,
  receipt: 0,
  total_stock: goods.currentStock ?? 0,
  closing_stock: (goods.currentStock ?? 0) - quantity,
  ocr_text: '',
  original_ai_brand: '',
  original_product_id: '',
  was_corrected: true,
  source: 'manual_add',
  client_row_id: rowId,
})

export const recounted = (item: AddedItem, quantity: number): AddedItem => ({
  ...item,
  quantity,
  amount: timesRate(quantity, item.rate),
  closing_stock: item.opening_stock - quantity,
})

/** From a draft. Its figures are worked out again: an amount that fits no price would be paid by nobody. */
export function readAddedItem(json: JsonFields): AddedItem | undefined {
  const quantity = json.anyWhole('quantity') ?? 0
  if (quantity < 1) return undefined
  const goods = {
    id: json.anyText('product_id') ?? '',
    name: json.anyText('brand_name') ?? '',
    size: json.anyText('size') ?? '',
    sellingPrice: json.anyNumber('rate') ?? 0,
    currentStock: json.anyWhole('opening_stock'),
  }
  return addedItem(goods, quantity, json.anyText('category') ?? '', json.anyText('client_row_id') || undefined)
}
