/*
 * Reshapes a stored day's sale for the receipt table: the one total serves as both subtotal and
 * total, and category and stocks come out of each item's raw JSON.
 */
import { JsonFields } from '#core/json/JsonFields.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import type { ReceiptSale } from './receiptRows.ts'

/** A day's sale as the table takes it. */
export const receiptSaleOf = ({ totalSales, items }: Pick<DailySalesRecord, 'totalSales' | 'items'>): ReceiptSale => ({
  subTotal: totalSales,
  totalAmount: totalSales,
  items: items.map((item) => {
    // A stock that the JSON lacks becomes 0, and an empty name becomes undefined.
    const json = new JsonFields(item.json)
    return {
      ...item,
      productName: item.productName || undefined,
      brandName: item.brandName || undefined,
      categoryName: json.anyText('category_name'),
      totalPrice: item.totalAmount,
      openingStock: json.anyWhole('opening_stock') ?? 0,
      closingStock: json.anyWhole('closing_stock') ?? 0,
    }
  }),
})
