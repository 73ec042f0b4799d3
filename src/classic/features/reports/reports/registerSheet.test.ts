/*
 * Checks the month's sheet on a small report read through the real reader. told flattens the rows
 * into short strings, so that their order, kinds and sums can be compared at once; the tests then
 * cover the filters, the tints of the days and input that the reader must refuse.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readMonthlyRegister } from '#data/stock/printed-registers/MonthlyRegister.ts'
import { dayColumns, registerSheetOf, sizesInRegister } from './registerSheet.ts'

const product = (brand_name: string, size: string, qty: readonly number[], amount: readonly number[]) => ({
  brand_name,
  product_name: 'X',
  size,
  qty,
  amount,
  total_qty: qty.reduce((sum, one) => sum + Math.trunc(one), 0),
  total_amount: amount.reduce((sum, one) => sum + one, 0),
})
/**
 * The total of 999 fits no rows, so it would show up if it were used. 2.7 is expected to read as
 * 2, and Wine has no products and so gets no band.
 */
const json = {
  month: '2026-03',
  days_in_month: 31,
  total_qty: 999,
  categories: [
    { category_name: 'Rum', products: [product('A', '750', [2.7, 0, -1], [20, 5, -10]), product(' ', '90', [1], [4])] },
    { category_name: 'Gin', products: [product('B', '90 ml', [3], [12])] },
    { category_name: 'Wine' },
  ],
}
const read = (more = {}) => readMonthlyRegister(new JsonFields({ ...json, ...more }))
const told = (filter: Parameters<typeof registerSheetOf>[1]) =>
  registerSheetOf(read(), filter).rows.map(
    ({ kind, label, sums }) => `${kind} ${label} ${sums?.qty[0] ?? ''} ${sums?.totalQty ?? ''}`,
  )

test('subtotals and day totals follow the filters, and never the server’s own sums', () => {
  expect(told({ category: undefined, size: undefined })).toEqual([
    'band Rum  ',
    'product A 2 1',
    'striped X 1 1',
    'subtotal Rum 3 2',
    'band Gin  ',
    'product B 3 3',
    'subtotal Gin 3 3',
    'total  6 5',
  ])
  // A band, one product, its subtotal and the total.
  expect(told({ category: undefined, size: '750' })).toHaveLength(4)
  // "90" also finds "90 ml": 1 + 3.
  expect(registerSheetOf(read(), { category: undefined, size: '90' }).sums.totalQty).toBe(4)
  // Plain addition would give 0.30000000000000004.
  const paise = { category_name: 'Rum', products: [0.1, 0.2].map((rupees) => product('A', '90', [1], [rupees])) }
  const { sums } = registerSheetOf(read({ categories: [paise] }), { category: undefined, size: undefined })
  expect([sums.amount[0], sums.totalAmount]).toEqual([0.3, 0.3])
  expect(registerSheetOf(read(), { category: 'Beer', size: undefined })).toMatchObject({
    rows: [],
    items: 0,
    sums: { totalQty: 0 },
  })
  expect(sizesInRegister(read())).toEqual(['750', '90'])
})

test('today goes before Sunday, and only in its own month', () => {
  const tints = (today: `${number}-${number}-${number}`) =>
    dayColumns(read(), today)
      .slice(0, 3)
      .map(({ weekday, tint }) => `${weekday} ${tint}`)
  expect(tints('2026-03-01')).toEqual(['0 today', '1 even', '2 odd'])
  // In April no day of the March sheet is today, so the 1st shows as the Sunday it is.
  expect(tints('2026-04-02')).toEqual(['0 sunday', '1 even', '2 odd'])
  // Without a month, January of today's year is taken, and 1 January 2026 is a Thursday.
  expect(dayColumns(read({ month: '' }), '2026-03-01')[0]!.weekday).toBe(4)
})

test('half a day or a text for a number makes a month unreadable', () => {
  for (const wrong of [
    { days_in_month: 30.5 },
    { total_qty: '5' },
    { day_qty: ['1'] },
    { categories: [{ day_amount: 3 }] },
  ])
    expect(() => read(wrong)).toThrow()
})
