/*
 * Checks the period ranges and the sums over daily sheets, first on sheets built by hand, then
 * against the test app's backend. The first tests are pure: `sheet` turns server-style JSON into
 * records and the report functions run on them. The later ones sign in through `signedIn`, change
 * or break the backend with `order`, and compare what the client gets with the backend's own
 * `DailySales`.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { copySale } from '#data/sales/sale-entry/copySale.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { PeriodSales } from './PeriodSales.ts'
import { daysOf, type TimePeriod } from './salesPeriods.ts'
import { paymentsOf, productsOf, reportOf, shopsOf, trendOf } from './salesReport.ts'

// Days that don't exist roll forward: a month before 2026-03-31 would be February 31, which
// becomes March 3, and a year before 2028-02-29 becomes 2027-03-01. The joined text relies on
// `daysOf` naming `from` before `to`.
test.each<[TimePeriod, IsoDay, string]>([
  ['yesterday', '2026-03-01', '2026-02-28 2026-02-28'],
  ['sevenDays', '2026-01-15', '2026-01-09 2026-01-15'],
  ['fifteenDays', '2026-01-15', '2026-01-01 2026-01-15'],
  ['oneMonth', '2026-03-31', '2026-03-03 2026-03-31'],
  ['oneMonth', '2026-01-15', '2025-12-15 2026-01-15'],
  ['quarterly', '2026-05-15', '2026-04-01 2026-05-15'],
  ['halfYear', '2026-01-15', '2025-07-15 2026-01-15'],
  ['oneYear', '2028-02-29', '2027-03-01 2028-02-29'],
])('%s on %s', (period, today, days) => expect(Object.values(daysOf(period, today)).join(' ')).toBe(days))

const item = (product_id: string, quantity: number, total_amount: number) => ({
  product_id,
  product_name: product_id && `Name of ${product_id}`,
  quantity,
  total_amount,
})
/**
 * Goes through the real reader, so the keys are the server's. Whatever `json` holds replaces the
 * default shop and day.
 */
const sheet = (json: JsonObject) =>
  readDailySalesRecord(new JsonFields({ shop_id: 'a', record_date: '2026-01-14', ...json }))
/**
 * The rejected and draft sheets carry 5000 each, so a sum that wrongly lets one in is far off 400.
 */
const sheets = [
  sheet({
    status: 'approved',
    total_sales_amount: 300,
    total_cash_amount: 300,
    items: [item('p', 2, 100), item('q', 1, 200)],
  }),
  sheet({
    status: 'pending',
    total_sales_amount: 100,
    total_upi_amount: 0.1,
    shop_id: 'b',
    shop_name: 'Lake',
    items: [item('p', 3, 150)],
  }),
  sheet({ status: 'rejected', total_sales_amount: 5000, total_cash_amount: 5000, items: [item('p', 50, 5000)] }),
  sheet({ status: 'draft', total_sales_amount: 5000, total_cash_amount: 5000, shop_id: 'c', shop_name: 'Hill' }),
]

test('only what is sold counts, in every figure', () => {
  const report = reportOf(sheets)
  expect(report).toMatchObject({ sales: 400, transactions: 2, average: 200, cash: 300, upi: 0.1, itemsSold: 6 })
  expect(productsOf(sheets)).toEqual([
    { name: 'Name of p', quantity: 5, amount: 250 },
    { name: 'Name of q', quantity: 1, amount: 200 },
  ])
  // Two ids under one name stay two products, told apart by the size in their names. The falling
  // amounts, 9 and 8, fix the order.
  const bottles = ['330 ML', '650 ML'].map((size, at) => ({
    ...item(`${at}`, 1, 9 - at),
    product_name: 'Kingbird',
    size,
  }))
  expect(productsOf([sheet({ status: 'approved', items: bottles })])).toMatchObject([
    { name: 'Kingbird 330 ML' },
    { name: 'Kingbird 650 ML' },
  ])
  // Without an id the name with its size is the key. "180 ML" and "180ml" come out alike, so their
  // amounts 9 and 7 add up to 16, while 750 ML stays apart.
  const unknown = ['180 ML', '750 ML', '180ml'].map((size, at) => ({
    ...item('', 1, 9 - at),
    product_name: 'Old Fort',
    size,
  }))
  expect(productsOf([sheet({ status: 'approved', items: unknown })])).toMatchObject([
    { name: 'Old Fort 180 ML', quantity: 2, amount: 16 },
    { name: 'Old Fort 750 ML', quantity: 1, amount: 8 },
  ])
  expect(trendOf(sheets)).toEqual([['2026-01-14', 400]])
  // Hill has only a draft: it is still listed, with nothing sold. The nameless shop sorts first.
  expect(shopsOf(sheets).map(({ name, transactions, sales }) => [name, transactions, sales])).toEqual([
    ['', 1, 300],
    ['Hill', 0, 0],
    ['Lake', 1, 100],
  ])
  // Of 300.1 paid, UPI's 0.1 is a third of a thousandth. Its share is cut to 0 and then raised to
  // 1, while the percent is only rounded and may read 0.0%. Card and credit, with nothing paid,
  // are left out.
  expect(paymentsOf(report).map(({ way, share, percent }) => [way, share, percent])).toEqual([
    ['cash', 999, '100.0%'],
    ['upi', 1, '0.0%'],
  ])
  expect(reportOf([])).toMatchObject({ sales: 0, average: 0, itemsSold: 0 })
  const unpaid = { total_sales_amount: 70, total_cash_amount: 0, total_upi_amount: 0 }
  const unsaid = ['approved', 'rejected'].map((status) => sheet({ status, ...unpaid }))
  // Only the approved 70 is added, to both `sales` and `unsaid`. The pending sheet names just 0.1
  // of its 100, yet its rest doesn't count as unsaid.
  expect(reportOf([...sheets, ...unsaid])).toMatchObject({ sales: 470, cash: 300, unsaid: 70 })
  // Nine rows are announced and none is there, so both figures are undefined instead of too small.
  const cut = [sheet({ status: 'approved', total_items: 9 })]
  expect([reportOf(cut).itemsSold, productsOf(cut)]).toEqual([undefined, undefined])
})

test('the trend shows the last days of a year', () => {
  // Each amount is its day's offset, so 40 days cut to 30 must begin at 10, on January 11.
  const year = Array.from({ length: 40 }, (_, at) =>
    sheet({ status: 'approved', total_sales_amount: at, record_date: addDays('2026-01-01', at) }),
  )
  expect([trendOf(year).length, trendOf(year)[0], trendOf(year).at(-1)]).toEqual([
    30,
    ['2026-01-11', 10],
    ['2026-02-09', 39],
  ])
})

async function signedIn(number = '9000000003') {
  const phone = testApp()
  await signIn(phone, number)
  const { world } = phone
  const shopId = world.get(Shops).all[0]!.id
  return { ...phone, shopId, sales: world.get(DailySales) }
}
const year = { from: '2025-01-15', to: '2026-01-15' } as const

test('a year is all of its sheets, or says that one is missing', async () => {
  const { app, order, shopId, sales } = await signedIn()
  await order('sheet', { shop_id: shopId, days: 300, amount: 1000, status: 'approved' })
  const period = new PeriodSales(app, year)
  await period.load()
  // Counted from the backend's own sheets, with no filter by day: this agrees only while every
  // approved or pending one lies within `year`.
  const sold = sales.all.filter(({ status }) => status === 'approved' || status === 'pending')
  expect(reportOf(period.value!)).toMatchObject({
    sales: sold.reduce((sum, { amount }) => sum + amount, 0),
    transactions: sold.length,
    itemsSold: sold.flatMap(({ lines }) => lines).reduce((sum, { qty }) => sum + qty, 0),
  })

  const query = `start_date=${year.from}&end_date=${year.to}`
  const other = new PeriodSales(app, year)
  // Two pages have come by the time the third fails. They must not pass for the year, so `value`
  // stays undefined.
  await order('fail', { path: `/api/sales/daily-sales?${query}&page=3` })
  await other.load()
  expect([other.hasFailed, other.value]).toEqual([true, undefined])
})

test('a rejected sheet is copied once, though the answer was lost', async () => {
  const { app, order, sales } = await signedIn()
  const rejected = sales.all.find(({ status }) => status === 'rejected')!
  const before = sales.all.length
  const record = {
    ...sheet({}),
    id: rejected.id,
    shopId: rejected.shopId,
    recordDate: rejected.day,
    totalSales: rejected.amount,
  }
  await order('fail', { path: `/api/sales/daily-sales/${rejected.id}/copy`, cut: true })
  expect(await copySale(app, new SureSave(app), record)).toBe('saved')
  // From another window, or after a reload.
  expect(await copySale(app, new SureSave(app), record)).toBe('saved')
  // `toMatchObject` also compares an array's length, so this proves that both calls together left
  // one new draft.
  expect(sales.all.slice(before)).toMatchObject([{ status: 'draft', day: rejected.day, amount: rejected.amount }])
  const approved = sales.all.find(({ status }) => status === 'approved')!
  expect(await copySale(app, new SureSave(app), { ...record, id: approved.id, totalSales: 1 })).toBe('refused')
})
