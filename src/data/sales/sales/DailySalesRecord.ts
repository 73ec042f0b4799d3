import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'

/** The sale of one shop on one day, as the server keeps it. */
export type DailySalesRecord = Readonly<ReturnType<typeof readDailySalesRecord>>

export const readDailySalesRecord = (record: JsonFields) => ({
  id: (record.anyText('id') ?? '').trim(),
  shopId: (record.anyText('shop_id') ?? '').trim(),
  shopName: (record.anyText('shop_name') ?? '').trim(),
  recordDate: dayOf(record.anyText('record_date') ?? '') ?? phoneToday(),
  createdAt: record.anyDateTime('created_at'),
  updatedAt: record.anyDateTime('updated_at'),
  /** "pending", "approved", "rejected", "draft"; "returned" or "reverted" when an approval was taken back */
  status: (record.anyText('status') ?? 'pending').trim().toLowerCase(),
  /** As the server writes it. */
  statusText: record.anyText('status') ?? 'pending',
  /** In rupees, like all that follow. */
  totalSales: record.anyNumber('total_sales_amount') ?? 0,
  totalCash: record.anyNumber('total_cash_amount') ?? 0,
  totalCard: record.anyNumber('total_card_amount') ?? 0,
  totalUpi: record.anyNumber('total_upi_amount') ?? 0,
  totalCredit: record.anyNumber('total_credit_amount') ?? 0,
  /** Who has entered it. */
  enteredById: record.anyText('salesman_id', 'created_by_id'),
  salesmanName: (record.anyText('salesman_name') ?? '').trim(),
  createdByName: (record.anyText('created_by_name') ?? '').trim(),
  approvedByName: (record.anyText('approved_by_name') ?? '').trim(),
  approvedAt: record.anyDateTime('approved_at'),
  rejectedByName: (record.anyText('rejected_by_name') ?? '').trim(),
  rejectedAt: record.anyDateTime('rejected_at'),
  rejectionReason: (record.anyText('rejection_reason') ?? '').trim(),
  /** It was sent back so often, and has come again. */
  resubmitCount: record.anyWhole('resubmit_count') ?? 0,
  resubmittedByName: (record.anyText('resubmitted_by_name') ?? '').trim(),
  resubmittedAt: record.anyDateTime('resubmitted_at'),
  notes: (record.anyText('notes') ?? '').trim(),
  /** Paid out of the till, in rupees. */
  totalExpense: record.anyNumber('total_expense_amount') ?? 0,
  /** The same, entry by entry, read by `expensesOf`: lists of sales do without. */
  expensesJson: record.value('expenses'),
  /** Where it was entered. */
  latitude: record.anyNumber('latitude'),
  longitude: record.anyNumber('longitude'),
  locationAccuracy: record.anyText('location_accuracy'),
  /** The photographed receipt that it was made from. */
  ocrSessionId: record.anyText('ocr_session_id'),
  /** The photographed pages of the register, in their order. */
  imageUrls: record.anyTexts('image_urls'),
  /** How many items it has; a list may name fewer. */
  totalItems: record.anyWhole('total_items') ?? 0,
  /** How many kinds of goods, and how many bottles of them. */
  soldItems: record.anyWhole('sold_items'),
  bottles: record.anyWhole('bottles'),
  items: record.list('items', readDailySalesItem, 'skip'),
  /** How far the server's comparison with the pages is: "verified", "mismatches_found", "processing" … */
  validationStatus: record.anyText('validation_status'),
  /** What it has found, read by `validationOf` where it is shown: lists of sales do without. */
  validationJson: record.object('validation_result', ({ json }) => json, 'skip'),
})

export type DailySalesItem = Readonly<ReturnType<typeof readDailySalesItem>>

const readDailySalesItem = (item: JsonFields) => ({
  productId: item.anyText('product_id') ?? '',
  productName: (item.anyText('product_name') ?? '').trim(),
  brandName: (item.anyText('brand_name') ?? '').trim(),
  categoryName: (item.anyText('category_name') ?? '').trim(),
  size: (item.anyText('size') ?? '').trim(),
  quantity: item.anyWhole('quantity') ?? 0,
  unitPrice: item.anyNumber('unit_price') ?? 0,
  totalAmount: item.anyNumber('total_amount') ?? 0,
  /** As the server gave it: what must be looked at in a row has no fields of its own. */
  json: item.json as JsonObject,
})
