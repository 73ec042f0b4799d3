import type { JsonFields } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'

/** A shop's month: a row for each product, an entry for each day. Amounts are in rupees. */
export type MonthlyRegisterReport = Readonly<ReturnType<typeof readMonthlyRegister>>
export type MonthlyRegisterCategory = Readonly<ReturnType<typeof readCategory>>
export type MonthlyRegisterProduct = Readonly<ReturnType<typeof readProduct>>

function numbers(fields: JsonFields, key: string): readonly number[] {
  const list = fields.value(key) ?? []
  if (Array.isArray(list) && list.every((one) => typeof one === 'number')) return list
  throw new WrongJson(key, 'a list of numbers', list)
}

/** Missing days have nothing. The months' sums of the server are checked and not used: those of the rows count. */
const readSums = (fields: JsonFields, prefix: '' | 'day_') => ({
  qty: numbers(fields, `${prefix}qty`).map((one) => Math.trunc(one) + 0),
  amount: numbers(fields, `${prefix}amount`),
  totalQty: fields.integer('total_qty') ?? 0,
  totalAmount: fields.number('total_amount') ?? 0,
})

const readProduct = (product: JsonFields) => ({
  productId: product.text('product_id') ?? '',
  brandName: product.text('brand_name') ?? '',
  productName: product.text('product_name') ?? '',
  size: product.text('size') ?? '',
  ...readSums(product, ''),
})

const readCategory = (category: JsonFields) => {
  readSums(category, 'day_')
  return {
    categoryName: category.text('category_name') ?? 'Uncategorized',
    products: category.list('products', readProduct),
  }
}

export const readMonthlyRegister = (report: JsonFields) => {
  readSums(report, 'day_')
  return {
    month: report.text('month') ?? '',
    shopId: report.text('shop_id') ?? '',
    shopName: report.text('shop_name') ?? '',
    daysInMonth: report.integer('days_in_month') ?? 0,
    categories: report.list('categories', readCategory),
  }
}
