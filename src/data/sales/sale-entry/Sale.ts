import { JsonFields } from '#core/json/JsonFields.ts'
import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'

/** A day's sale in the form of a receipt. Amounts are in rupees. */
export const saleOf = ({ totalSales, items }: DailySalesRecord) => ({
  subTotal: totalSales,
  totalAmount: totalSales,
  items: items.map(itemOf),
})

function itemOf({ json, totalAmount, ...item }: DailySalesItem) {
  const fields = new JsonFields(json)
  return {
    ...item,
    productName: item.productName || undefined,
    brandName: item.brandName || undefined,
    categoryName: item.categoryName || undefined,
    totalPrice: totalAmount,
    // Lists don't tell them.
    openingStock: fields.anyWhole('opening_stock'),
    closingStock: fields.anyWhole('closing_stock'),
  }
}
