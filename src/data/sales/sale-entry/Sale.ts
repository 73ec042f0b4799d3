import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { startOfDay } from '#core/time/businessDay.ts'
import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'

/** A day's sale in the form of a receipt. Amounts are in rupees. */
export type Sale = ReturnType<typeof saleOf>

export function saleOf(record: DailySalesRecord, now = new Date()) {
  const { id, shopId, recordDate, totalSales, status, approvedAt, createdAt, updatedAt, items } = record
  return {
    id,
    saleNumber: `DSR-${recordDate.replaceAll('-', '')}`,
    shopId,
    saleDate: startOfDay(recordDate),
    subTotal: totalSales,
    totalAmount: totalSales,
    paidAmount: totalSales,
    status,
    approvedAt,
    createdAt: createdAt ?? now,
    updatedAt: updatedAt ?? now,
    items: items.map((item) => itemOf(item, id)),
  }
}

function itemOf({ json, totalAmount, ...item }: DailySalesItem, saleId: string) {
  const fields = new JsonFields(json)
  return {
    ...item,
    id: fields.anyText('id') ?? '',
    saleId,
    productName: item.productName || undefined,
    brandName: item.brandName || undefined,
    categoryName: item.categoryName || undefined,
    totalPrice: totalAmount,
    // Lists don't tell them.
    openingStock: fields.anyWhole('opening_stock'),
    closingStock: fields.anyWhole('closing_stock'),
  }
}

export const saleToJson = (sale: Sale): JsonObject => ({
  id: sale.id,
  sale_number: sale.saleNumber,
  shop_id: sale.shopId,
  salesman_id: null,
  sale_date: sale.saleDate.toISOString(),
  customer_name: null,
  customer_phone: null,
  sub_total: sale.subTotal,
  discount_amount: 0,
  tax_amount: 0,
  total_amount: sale.totalAmount,
  paid_amount: sale.paidAmount,
  due_amount: 0,
  payment_method: 'mixed',
  payment_status: 'paid',
  status: sale.status,
  approved_at: sale.approvedAt?.toISOString() ?? null,
  approved_by_id: null,
  rejection_reason: null,
  rejected_by: null,
  rejected_at: null,
  rejected_by_id: null,
  created_at: sale.createdAt.toISOString(),
  updated_at: sale.updatedAt.toISOString(),
  items: sale.items.map((item) => ({
    id: item.id,
    sale_id: item.saleId,
    product_id: item.productId,
    product_name: item.productName ?? null,
    brand_name: item.brandName ?? null,
    category_name: item.categoryName ?? null,
    size: item.size || null,
    sku: null,
    quantity: item.quantity,
    unit_price: item.unitPrice,
    total_price: item.totalPrice,
    discount_amount: 0,
    opening_stock: item.openingStock ?? 0,
    closing_stock: item.closingStock ?? 0,
  })),
})
