/*
 * Turns the JSON of a day's sheet into nested typed objects: the report holds pages, a page
 * categories, a category its items. Absent counts, amounts and texts get defaults, but a value of
 * the wrong kind makes the whole report unreadable. The types are derived from the readers, so a
 * field added to a reader is in its type at once.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { readDateTime } from '#core/time/readTime.ts'
import { localTime } from '#core/time/wireTime.ts'

/** A day's sheet of a shop's register: a page for each size of bottle. Amounts are in rupees. */
export type PurchaReport = Readonly<ReturnType<typeof readPurchaReport>>
export type PurchaReportPage = Readonly<ReturnType<typeof readPage>>
export type PurchaReportCategory = Readonly<ReturnType<typeof readCategory>>
export type PurchaReportItem = Readonly<ReturnType<typeof readItem>>

/**
 * Bottles are whole: an absent count is 0, but 3.5 throws.
 */
const count = (fields: JsonFields, key: string) => fields.integer(key) ?? 0
const amount = (fields: JsonFields, key: string) => fields.number(key) ?? 0
const text = (fields: JsonFields, key: string, otherwise = '') => fields.text(key) ?? otherwise

/**
 * The prefix is part of the key: pages use "grand", categories and the report "total". So `total`
 * comes from `grand_total` on a page, but from `total_total` elsewhere.
 */
const readTotals = (fields: JsonFields, prefix: 'total' | 'grand') => ({
  opening: count(fields, `${prefix}_opening`),
  receipt: count(fields, `${prefix}_receipt`),
  total: count(fields, `${prefix}_total`),
  sale: count(fields, `${prefix}_sale`),
  amount: amount(fields, `${prefix}_amount`),
  closing: count(fields, `${prefix}_closing`),
})

/**
 * Total and closing stock are taken as the server sends them, not worked out from the other
 * columns.
 */
const readItem = (item: JsonFields) => ({
  serialNo: count(item, 'serial_no'),
  productId: text(item, 'product_id'),
  brandName: text(item, 'brand_name'),
  productName: text(item, 'product_name'),
  displayName: text(item, 'display_name'),
  size: text(item, 'size'),
  categoryName: text(item, 'category_name'),
  openingStock: count(item, 'opening_stock'),
  receipt: count(item, 'receipt'),
  total: count(item, 'total'),
  sale: count(item, 'sale'),
  /** Of one bottle. */
  rate: amount(item, 'rate'),
  amount: amount(item, 'amount'),
  closingStock: count(item, 'closing_stock'),
})

const readCategory = (category: JsonFields) => ({
  categoryName: text(category, 'category_name'),
  sortOrder: count(category, 'sort_order'),
  items: category.list('items', readItem),
  totals: readTotals(category, 'total'),
})

const readPage = (page: JsonFields) => ({
  size: text(page, 'size'),
  categories: page.list('categories', readCategory),
  totals: readTotals(page, 'grand'),
})

/** A time as the server has written it: its day is told by `dayOf`. */
function time(report: JsonFields, key: string): string {
  // An absent time becomes the present one. A text that can't be read as a time, such as
  // "yesterday", throws; one that can is returned unchanged.
  const value = report.text(key) ?? localTime(new Date())
  if (!readDateTime(value)) throw new WrongJson(key, 'a date', value)
  return value
}

export const readPurchaReport = (report: JsonFields) => ({
  shopId: text(report, 'shop_id'),
  shopName: text(report, 'shop_name'),
  reportDate: time(report, 'report_date'),
  generatedAt: time(report, 'generated_at'),
  categoryFilter: text(report, 'category_filter', 'non_beer'),
  viewMode: text(report, 'view_mode', 'category'),
  showOpening: report.flag('show_opening') ?? true,
  pages: report.list('pages', readPage),
  totals: readTotals(report, 'total'),
})
