/*
 * Checks how sale records are filtered, grouped, summed and put into short words, and how a month
 * and a receipt are built from them. The records come from plain JSON through
 * readDailySalesRecord, so a case also covers how fields are read. Many expectations fix an order
 * as well as the values, and a changed sort shows up here.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { saleOf } from '#data/sales/sale-entry/Sale.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { paidOn } from '#data/sales/sales/dayTotals.ts'
import {
  categoryTallies,
  creatorNames,
  filteredRecords,
  formatShortRupees,
  groupRecords,
  groupStatus,
  groupTallies,
  recordTallies,
  salesTotal,
  shopNameOf,
  spentOf,
} from './saleGroups.ts'
import { bands, countBeerAndSpirits, monthCells, sumByDay, sumSales } from './salesMonth.ts'

const now = new Date('2025-04-03T12:00:00')
/**
 * A fresh id keeps two sheets of the same day apart. The case's own fields are spread last, so
 * they can replace the id or the shop.
 */
const sale = (day: string, more: JsonObject = {}) =>
  readDailySalesRecord(new JsonFields({ id: crypto.randomUUID(), shop_id: 'a', record_date: day, ...more }))

test('a filter keeps both ends of its days, and what waits goes by when it was sent', () => {
  const [first, last, after] = ['2025-03-01', '2025-03-31', '2025-04-01'].map((day) => sale(day))
  const days = { from: '2025-03-01', to: '2025-03-31' } as const
  expect(filteredRecords([first!, last!, after!], { status: '', shopId: 'a', days })).toEqual([last, first])
  const late = sale('2025-03-01', { created_at: '2025-04-02T10:00:00Z' })
  // The sheet for 1 March was sent on 2 April, so among the pending it stands before that of 31
  // March. Without a status the day decides, and it comes second.
  expect(filteredRecords([last!, late], { status: 'pending', shopId: '' })[0]).toBe(late)
  expect(filteredRecords([late, last!], { status: '', shopId: '' })[0]).toBe(last)
  expect(filteredRecords([last!], { status: 'approved', shopId: '' })).toEqual([])
})

test('days stand by their dates, and shops by what has happened last', () => {
  const records = [
    sale('2025-04-01', { created_at: '2025-04-01T10:00:00Z' }),
    sale('2025-04-03', { created_at: '2025-04-03T01:00:00Z' }),
    sale('2025-04-01', { shop_id: 'b', shop_name: 'Lake', created_at: '2025-04-01T11:00:00Z' }),
    sale('2025-03-31'),
    sale('2025-04-01', { created_at: '2025-04-01T09:00:00Z' }),
  ]
  const days = groupRecords(records, now)
  expect(days.map(({ day }) => day)).toEqual(['2025-04-03', '2025-04-01', '2025-03-31'])
  // Lake's sheet of 11:00 is later than the newest of shop a, 10:00, so Lake leads. A shop without
  // a name gets the given word and its id.
  expect(days[1]!.groups.map((records) => [shopNameOf(records[0]!, 'Shop'), records.length])).toEqual([
    ['Lake', 1],
    ['Shop a', 2],
  ])
})

test.each([
  [['approved', 'pending'], 'pending'],
  [['rejected', 'approved'], 'approved'],
  [['returned', 'returned'], 'returned'],
])('%j together are %s', (statuses, status) => {
  expect(groupStatus(statuses.map((one) => sale('2025-04-01', { status: one })))).toBe(status)
})

test('a sheet that was sent back and written once more counts once', () => {
  const [back, again] = ['rejected', 'approved'].map((status) =>
    sale('2025-04-01', { status, total_sales_amount: 500, total_expense_amount: 20 }),
  )
  // The rejected sheet gives way to the approved one: 500, not 1000. Two rejected sheets with
  // nothing in their place both count.
  expect([salesTotal([back!, again!]), spentOf([back!, again!]), salesTotal([back!, back!])]).toEqual([500, 20, 1000])
})

test('tallies name what was sold most, and nothing of a sheet that is there in part', () => {
  const items = [
    { product_name: 'Old Monk 750ml', size: 'N/A', quantity: 12 },
    { product_name: 'Silver Star 1 LTR', quantity: 3 },
    { product_name: 'Original', category_name: 'IMFL', size: '90ml', quantity: 20 },
    { product_name: 'Original', quantity: 1 },
  ]
  const one = sale('2025-04-01', { items, created_by_name: 'Asha' })
  const words = { other: 'ಇತರೆ', noSize: 'ಅಳತೆ ಇಲ್ಲ', nameOf: (name: string) => (name === 'Rum' ? 'ರಮ್' : name) }
  // One record lists the largest first and finds 750 ML in the product's name, as its size says
  // only N/A.
  expect(recordTallies(one, words)).toEqual(['IMFL 20', 'ರಮ್ 12', 'ಇತರೆ 3', '90 ML ×20', '750 ML ×12'])
  // The same sheet twice doubles the figures: 12, 3 and 1 without a category make 16, then 32.
  // Here the order is that of first appearance, so 32 stands before 40.
  expect(groupTallies([one, one], words)).toEqual(['ಇತರೆ 32', 'IMFL 40', 'N/A ×24', 'ಅಳತೆ ಇಲ್ಲ ×8'])
  expect(categoryTallies(one, words)).toEqual(['ಇತರೆ 16', 'IMFL 20'])
  // The sheet claims 60 items and lists four, so a tally of it would be too low.
  expect(recordTallies(sale('2025-04-01', { items, total_items: 60 }), words)).toEqual([])
  const beer = [
    { size: '330ml Can', quantity: 2 },
    { size: '330 ml', quantity: 40 },
  ].map((one) => ({ ...one, category_name: 'Beer' }))
  const cans = sale('2025-04-01', { items: beer })
  expect(recordTallies(cans, words)).toEqual(['Beer 42', '330 ML ×40', '330 ML can ×2'])
  expect(groupTallies([cans], words)).toEqual(['Beer 42', '330 ML can ×2', '330 ML ×40'])
  expect(creatorNames([one, sale('2025-04-01', { salesman_name: 'Ravi' }), one, sale('2025-04-01')])).toEqual([
    'Asha',
    'Ravi',
  ])
})

// The first amount is 99.9999999 lakh: rounding takes it to 100.00, and it keeps its unit.
test.each([
  [9_999_999.99, '₹100.00L'],
  [250_000, '₹2.50L'],
  [1000, '₹1.00K'],
  [950, '₹950.00'],
  [0, '₹0.00'],
])('%d is %s in short', (rupees, text) => expect(formatShortRupees(rupees)).toBe(text))

// February 2026 begins on a Sunday and fills four weeks exactly. August begins on a Saturday: 6
// cells before it and 31 days make 37, filled up to 42.
test.each([
  ['2026-02-01', 28, 0],
  ['2026-08-01', 42, 6],
])('%s takes %d cells', (first, cells, before) => {
  const all = monthCells(first as IsoDay)
  expect([all.length, all.indexOf(first as IsoDay)]).toEqual([cells, before])
})

test('a month adds up what counts, and tells beer by plain words', () => {
  const row = (quantity: number, category_name: string, product_name = '') => ({
    quantity,
    category_name,
    product_name,
  })
  const first = { total_sales_amount: 500, status: 'rejected', items: [row(1, 'PALE'), row(199, 'IMFL', 'Old Fort')] }
  const records = [
    sale('2025-04-01', first),
    sale('2025-04-01', { total_sales_amount: 70, items: [row(2, 'x', 'BIRA 9')] }),
  ]
  const sum = { ...sumSales(records), ...countBeerAndSpirits(records) }
  // The rejected 500 stays out of the total, yet its bottles count here: 1 PALE and 2 BIRA make 3
  // beers.
  expect(sum).toMatchObject({
    total: 70,
    rejected: { count: 1, amount: 500 },
    pending: { count: 1 },
    beer: 3,
    spirits: 199,
  })
  // By day the rejected sheet's bottles are left out, which leaves 2 beers and no spirits.
  expect(sumByDay(records).get('2025-04-01')).toEqual({ ...sum, beer: 2, spirits: 0 })
  // 1 beside 1999 is about 0.05 percent and still gets a band of 1, while a true zero stays 0.
  expect([bands({ beer: 1, spirits: 1999 }), bands({ beer: 4, spirits: 0 })]).toEqual([
    [1, 100],
    [100, 0],
  ])
})

test('a sale that was taken back has no money in the till', () => {
  const records = ['approved', 'returned', 'reverted'].map((status) =>
    sale('2025-04-01', { status, total_cash_amount: 5 }),
  )
  expect(paidOn(records).cash).toBe(5)
})

test('a shelf that a list doesn’t tell is no empty one on the receipt', () => {
  const item = { id: 'r1', product_id: 'p', quantity: 2, unit_price: 90, total_amount: 180, opening_stock: 9 }
  const receipt = saleOf(sale('2025-04-01', { id: 's', total_sales_amount: 180, items: [item] }))
  // Opening 9 less 2 sold would suggest 7, but the item names no closing stock, so it stays
  // undefined.
  expect(receipt.items[0]).toMatchObject({ totalPrice: 180, openingStock: 9, closingStock: undefined })
})
