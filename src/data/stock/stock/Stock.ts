import type { JsonFields } from '#core/json/JsonFields.ts'

/** One product's bottles in one shop, as the products' screens know them. Amounts in rupees. */
export type Stock = Readonly<ReturnType<typeof readStockRecord>>

export function readStockRecord(json: JsonFields) {
  const product = json.object('product', (fields) => fields, 'skip')
  const whole = (key: string) => json.anyWhole(key) ?? 0
  return {
    id: json.anyText('id') ?? '',
    shopId: json.anyText('shop_id') ?? '',
    productId: json.anyText('product_id') ?? '',
    productName: json.anyText('product_name') ?? product?.anyText('name'),
    imageUrl: json.anyText('image_url') ?? product?.anyText('image_url'),
    /** Below zero when more was sold than anybody knew of. */
    quantity: whole('quantity'),
    reservedQuantity: whole('reserved_quantity'),
    minimumLevel: whole('minimum_level'),
    maximumLevel: whole('maximum_level'),
    averageCost: json.anyNumber('average_cost') ?? 0,
    lastPurchasePrice: json.anyNumber('last_purchase_price') ?? 0,
    lastPurchaseDate: json.anyDateTime('last_purchase_date'),
    createdAt: json.dateTime('created_at') ?? new Date(),
    /** When it last moved, where the server tells. */
    updatedAt: json.dateTime('updated_at'),
  }
}
