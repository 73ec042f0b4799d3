/*
 * Checks how day totals, goods counts, recent days and the paged history come out. The first tests
 * feed hand-written JSON to the pure functions and need no server. The last two sign in to a test
 * app whose world already holds sheets, so their expected counts rest on what that world contains.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays } from '#core/time/businessDay.ts'
import { recentDays } from '#data/sales/periods/recentDays.ts'
import { readDailySalesRecord } from './DailySalesRecord.ts'
import { dayTotalFromSummary, goodsCount, paidOn, sumOfRecords } from './dayTotals.ts'
import { salesHistory } from './salesHistory.ts'

/**
 * Goes through the real reader, so raw server field names and odd spellings are tested along with
 * the sums.
 */
const record = (json: JsonObject) => readDailySalesRecord(new JsonFields(json))

test('a day’s summary is told in four groups, with amounts written in any way', () => {
  const by_category = [
    { label: 'Beer', amount: 100, qty: 2 },
    { label: ' Lager', amount: '50', qty: 1.4 },
    { label: 'Strong Beer', amount: 10, qty: 1 },
    { label: 'Non-Beer', amount: 5, qty: 1 },
    { label: 'IMFL', amount: 7, qty: 1 },
    { label: 'Desi', amount: 0, qty: 0 },
  ]
  // The amount is text with blanks and still becomes 1200.5; the missing pending amount becomes 0.
  // The 12.6 bottles round to 13, which is not the sum of the groups' own bottles.
  const totals = dayTotalFromSummary({ summary: { approved_amount: ' 1200.50 ', total_qty: 12.6, by_category } })
  // Groups stand in the order in which they first appear. Beer is 100 + 50 with 2 + 1 bottles, as
  // 1.4 is rounded before adding; Strong Beer and Non-Beer share the rest, 10 + 5. Desi has
  // neither amount nor bottles and gets no row.
  expect(totals).toEqual({
    approved: 1200.5,
    pending: 0,
    totalQty: 13,
    byCategory: [
      { label: 'बीयर', amount: 150, qty: 3 },
      { label: 'बाक़ी', amount: 15, qty: 2 },
      { label: 'अंग्रेज़ी', amount: 7, qty: 1 },
    ],
  })
  // Categories alone make no total: without an approved or pending amount the answer is undefined,
  // not ₹0.
  expect(dayTotalFromSummary({ by_category })).toBeUndefined()
})

test('rejected sheets, drafts and what the app doesn’t know are in no sum', () => {
  const records = [' Approved ', 'pending', 'REJECTED', 'draft', 'parked'].map((status) =>
    record({
      status,
      total_sales_amount: 11,
      total_cash_amount: 5,
      total_card_amount: 2,
      total_upi_amount: 3,
      total_credit_amount: 1,
    }),
  )
  expect(sumOfRecords(records)).toEqual({ approved: 11, pending: 11, byCategory: [] })
  // Two of the five sheets count, so cash is 2 × 5 and card 2 × 2.
  expect(paidOn(records)).toEqual({ cash: 10, card: 4, upi: 6, credit: 2 })
})

test('a sheet says how much it holds, or its rows do', () => {
  const items = [3, 0, -1].map((quantity) => ({ quantity }))
  expect(goodsCount(record({ sold_items: '12', bottles: 40.9, items }))).toEqual({ lines: 12, bottles: 40 })
  // Without a bottle count the sheet's own 12 is dropped too, and both figures come from the rows:
  // one row above zero, with 3 bottles.
  expect(goodsCount(record({ sold_items: 12, items }))).toEqual({ lines: 1, bottles: 3 })
  expect(goodsCount(record({}))).toBeUndefined()
})

test('the last three days with a sale come whole, and a failure is no empty shop', async () => {
  const { app, order, ...tools } = testApp()
  await signIn({ app, ...tools }, '9000000003')
  const server = app.get(ApiClient)
  const shopId = tools.world.get(Shops).all[0]!.id
  const days = (await recentDays(server, shopId))!
  expect(days.map(({ records }) => records.length)).toEqual([1, 1, 2])
  expect(days[0]!.day > days[1]!.day && days[0]!.totals.pending === days[0]!.records[0]!.totalSales).toBe(true)
  await order('fail', { path: '/api/sales', status: 500 })
  expect(await recentDays(server, shopId)).toBeUndefined()

  // Somebody enters last month's sheets at once.
  for (let day = 1; day <= 30; day++) {
    // These are dated 31 to 60 days before the oldest of the three days, so entering them last
    // must not push those days out.
    await order('sheet', { shop_id: shopId, amount: 100, date: addDays(days[2]!.day, -day - 30) })
  }
  expect((await recentDays(server, shopId))!.map(({ day }) => day)).toEqual(days.map(({ day }) => day))

  for (let sheet = 0; sheet < 31; sheet++) await order('sheet', { shop_id: shopId, amount: 100 })
  await order('fail', { path: `/api/sales/daily-sales?shop_id=${shopId}&start_date`, status: 500 })
  // Thirty of its sheets would pass for the whole day.
  expect(await recentDays(server, shopId)).toBeUndefined()
})

test('past sales come page by page', async () => {
  const { app, ...tools } = testApp()
  await signIn({ app, ...tools }, '9000000003')
  const history = salesHistory(app, { shopId: tools.world.get(Shops).all[0]!.id, window: {} })
  await history.load()
  expect([history.value?.length, history.hasMore]).toEqual([20, true])
  await history.loadMore()
  expect([history.value?.length, history.hasMore]).toEqual([40, true])
  while (history.hasMore) await history.loadMore()
  // Three full pages of 20 and a last one of 2.
  expect(history.value).toHaveLength(62)
})
