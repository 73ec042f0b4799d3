/*
 * Checks that a sale already entered by somebody else is noticed before it is sent again. A helper
 * lets a colleague enter a sheet in a shared world, then asks from the first app whether a similar
 * sale may go. The tests vary goods, numbers and day, and then the state of the sheet, the day and
 * the server.
 */
import { expect, test } from 'vitest'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays } from '#core/time/businessDay.ts'
import { saleBody } from '#data/sales/sale-entry/SaleRequest.ts'
import { createSale, rejectSale } from '#data/sales/sale-entry/saleEntryCalls.ts'
import { entering } from '#data/sales/sale-entry/testSaleEntry.ts'
import { goodsLeft, writtenSales } from './writtenSales.ts'

/** A day before the demo's first sheet, of which a colleague has sold something. */
async function sold(...bottles: number[]) {
  const made = await entering()
  const { app, shop, products, world, clock } = made
  const day = addDays(made.day, -100) as BookingDay
  // A second app on the same world and clock, so that its sheet is there for the first app to
  // find.
  const colleague = testApp({}, { world, clock })
  await signIn(colleague, '9000000007')
  // The place of a number picks the product, so [3, 0, 5] gives the first and third; zeros make no
  // line.
  const items = (sold: readonly number[]) =>
    sold.flatMap((quantity, at) =>
      quantity > 0 ? [{ productId: products[at]!.id, quantity, unitPrice: 100, totalAmount: quantity * 100 }] : [],
    )
  const sheetOf = (sold: readonly number[], of = day) => {
    const lines = items(sold)
    const cash = lines.reduce((sum, { totalAmount }) => sum + totalAmount, 0)
    const paid = { cash, card: 0, upi: 0, credit: 0 }
    return saleBody({ day: of, shopId: shop.id, items: lines, paid, expenses: [], notes: '', imageUrls: [] })
  }
  const server = colleague.app.get(ApiClient)
  const sheet = (await createSale(server, sheetOf(bottles), newEntryId())).data!
  const ask = (sold: readonly number[], daysLater = 0) => {
    const marks = { shopId: shop.id, day: addDays(day, daysLater), items: items(sold) }
    // A fresh id each time makes every question a new entry, not a repeat of an earlier one.
    return app.get(AlreadyWritten).whyNot(crypto.randomUUID(), () => writtenSales(app, marks))
  }
  return { ...made, sheet, ask, items }
}

// Columns: bottles asked about, days later, expected end and rupees left over. The colleague's
// sheet holds 3, 4 and 5 bottles at ₹100. In the fifth row 6 + 2 bottles are missing from it,
// hence 800; in the last, one differing row of three still counts as the same sale.
test.each<[string, number[], number, string, number | undefined]>([
  ['the same sale', [3, 4, 5], 0, 'same_entry', 0],
  ['the same sale under another day', [3, 4, 5], 1, 'same_entry', 0],
  ['the same one, two days later', [3, 4, 5], 2, 'sent', undefined],
  ['the same goods in other numbers', [1, 2, 3], 0, 'sent', undefined],
  ['a sale of which a part is there', [3, 4, 5, 6, 2], 0, 'same_entry', 800],
  ['one in which a row was read otherwise', [4, 4, 5], 0, 'same_entry', 0],
])('%s', async (_, bottles, daysLater, end, rest) => {
  const { app, ask } = await sold(3, 4, 5)
  answerWritten(app, true)
  const refusal = await ask(bottles, daysLater)
  // No refusal at all is written as 'sent'.
  expect([refusal?.code ?? 'sent', refusal?.data?.rest]).toEqual([end, rest])
})

test('what is left of a sale is what its sheets lack', async () => {
  const { items, products } = await sold(1)
  const goods = new Map([
    [products[0]!.id, 3],
    [products[1]!.id, 9],
  ])
  const left = goodsLeft(items([3, 4, 5]), [{ id: '', details: [], goods }])
  // The second product has 9 on the sheet against 4 asked, which leaves 0 and not -5; the third
  // isn't on it and stays whole.
  expect([...left.values()]).toEqual([0, 0, 5])
})

test('a sheet that was sent back is no sale; a closed day is named; without the lists nothing is said', async () => {
  const { app, ask, sheet, server, order, world } = await sold(3, 4, 5)
  const asked = answerWritten(app, false)
  await signIn({ app, world }, '9000000003')
  await rejectSale(server, sheet.id, 'Again', newEntryId())
  expect(await ask([3, 4, 5])).toBeUndefined()
  // The answer given would let the sale pass anyway, so only the empty list shows that the
  // rejected sheet raised no question.
  expect(asked).toEqual([])
  // Here the order plants an answer with status 200 that says the day is closed, not an error.
  await order('fail', { path: '/api/sales/day-close', status: 200, body: { status: 'closed' } })
  expect(await ask([3, 4, 5])).toBeUndefined()
  expect(asked[0]?.there).toMatchObject([{ details: ['The sale of this day is closed'] }])
  await order('fail', { path: '/api/sales/daily-sales', status: 503, times: 9 })
  expect(await ask([3, 4, 5])).toBeInstanceOf(ApiResponse)
})
