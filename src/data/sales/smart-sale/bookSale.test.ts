/*
 * Books a register's sale through SmartSaleService and checks the outcome both in the answer and
 * in the server's own sheets. `read` prepares a reading, its edits and a function that turns their
 * present state into the text to send. The tests then repeat, alter or break that text. They cover
 * both ways into the books, finalize for a reviewed register and apply for a summary, and end with
 * the answers about doubtful cells.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { SaleReadings } from '#backend/smart-sale/SaleReadings.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { applyPayload, NOT_SAVED } from './bookingCalls.ts'
import { finalSale } from './finalSale.ts'
import { ReviewEdits } from './ReviewEdits.ts'
import { readSmartSaleResult } from './SmartSaleResult.ts'
import { SmartSaleService } from './SmartSaleService.ts'
import { cashFor } from './saleMoney.ts'
import { soldRows, totalOf } from './soldRows.ts'

const SALESMAN = '9000000006'

/** A register of the first shop, read and ready to be booked. */
async function read(phone = SALESMAN) {
  const made = testApp()
  const { world, app } = made
  await signIn(made, phone)
  const [shop] = world.get(Shops).all
  // Yesterday by the test world's clock, not by that of the machine.
  const day = addDays(businessToday(world.clock.now()), -1) as BookingDay
  const form = new FormData()
  const fields = { shop_id: shop!.id, date: day, category: 'non_beer', size: '750ML', images: 'page' }
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  // The reading is made directly on the server's side, so no call for it goes through the service.
  // It belongs to the salesman even when another phone is signed in.
  const json = world.get(SaleReadings).read(form, world.get(People).known(SALESMAN))
  const result = readSmartSaleResult(new JsonFields(json))
  const review = { rows: result.extractedItems, edits: new ReviewEdits(result.extractedItems), size: '750ML' }
  // Built anew at each call from the edits as they then are. The key stays k1 unless another is
  // given, so changed rows go out under a key that has been used.
  const payload = (key = 'k1') => {
    const payment = { cash: 0, card: 0, upi: 500, credit: 40, expenses: [], notes: 'Late' }
    // Cash is worked out from the total of the sold rows and the other payments, so the payment
    // still fits after a quantity is edited.
    const cash = cashFor(totalOf(soldRows(review)), payment)
    return finalSale({ review, payment: { ...payment, cash }, result, shop: shop!, day, key })
  }
  // The note tells the sheets booked here from others that the world may hold.
  const sheets = () => world.get(DailySales).all.filter(({ notes }) => notes === 'Late')
  return { ...made, review, payload, sheets, shop: shop!, day, service: app.get(SmartSaleService) }
}

test('a sale is booked once, however often it is sent, and never with other rows', async () => {
  const { service, payload, sheets, review, order } = await read()
  const sent = await payload()
  // The sale reaches the books but its answer is lost, so the service can only say that it may
  // have arrived.
  await order('fail', { path: '/api/sales/smart-sale/finalize', cut: true })
  expect(await service.finalizeSmartSale(sent)).toMatchObject({ success: false, mayHaveArrived: true })
  // Two repeats at the same time, letter for letter the same: both have to name the one sheet that
  // the lost call made.
  const answers = await Promise.all([service.finalizeSmartSale(sent), service.finalizeSmartSale(sent)])
  expect(answers.map(({ data }) => data?.sale_record_id)).toEqual([sheets()[0]!.id, sheets()[0]!.id])

  const total = totalOf(soldRows(review))
  expect(sheets()).toMatchObject([{ status: 'pending', amount: total, credit: 40, paid: { upi: 500 } }])
  expect(sheets()[0]!.lines).toHaveLength(soldRows(review).length)

  // With its first sold row set to 0 the sale has other rows under the same key. The server
  // answers 409 and the sheet of before stays the only one.
  review.edits.setQuantity(soldRows(review)[0]!.at!, 0)
  expect((await service.finalizeSmartSale(await payload())).statusCode).toBe(409)
  expect(sheets()).toHaveLength(1)
})

// Each change is made to the finished text, after its money and hash were worked out. UPI goes
// from 500 to 501 with the cash left as it was, and the replaced items no longer match their hash.
test.each<[string, (sale: JsonObject) => JsonObject, number]>([
  ['a payment that doesn’t fit', (sale) => ({ ...sale, upi_amount: 501 }), 422],
  ['other items than were hashed', (sale) => ({ ...sale, items: [{}] }), 400],
  ['a shop of somebody else', (sale) => ({ ...sale, shop_id: 'other' }), 403],
])('%s is refused', async (_name, change, status) => {
  const { service, payload, sheets } = await read()
  const sale = change(JSON.parse(await payload()))
  expect(await service.finalizeSmartSale(JSON.stringify(sale))).toMatchObject({ success: false, statusCode: status })
  expect(sheets()).toHaveLength(0)
})

test('more than the shop has is refused in words', async () => {
  const { service, payload, review } = await read()
  // Edited before the payload is built, so money and hash agree with the 9999 and only the stock
  // is left to object to.
  review.edits.setQuantity(soldRows(review)[0]!.at!, 9999)
  const { statusCode, said } = await service.finalizeSmartSale(await payload())
  expect([statusCode, said]).toEqual([422, expect.stringContaining('more sold than the shop has')])
})

test('a refusal’s words are for users, a page of a gateway has none', async () => {
  const { service, payload, order } = await read()
  const path = '/api/sales/smart-sale/finalize'
  // The body has an error text, but one for programmers: it is reported as hidden. The 502 below
  // brings no JSON at all and counts as a plain refusal.
  await order('fail', { path, status: 400, body: { error: 'psycopg2::Error in sale_items.py' } })
  expect(await service.finalizeSmartSale(await payload())).toMatchObject({ reason: 'hidden', statusCode: 400 })
  await order('fail', { path, status: 502, body: '<html>' })
  expect(await service.finalizeSmartSale(await payload())).toMatchObject({ reason: 'refused', statusCode: 502 })
})

test('a summary’s sale has the same key whatever its notes say, and is saved only when the server says so', async () => {
  const { service, shop, day, order, world } = await read()
  // 2 at a rate of 100 make 200, the amount by which the booked sheet is found below.
  const item = { product_id: 'p', brand_name: 'Old Fort', quantity: 2, rate: 100, amount: 200, leakage: undefined }
  const sale = { category: 'non_beer', date: day, items: [item], notes: ' ', shopId: shop.id, size: '750ML' }
  const from = { entry: 'job' }
  const first = await service.applySmartSale(await applyPayload({ ...sale, ...from }))
  // Only the notes differ from the first call. The same entry and rows lead to the same answer,
  // and no second sheet is made.
  const again = await service.applySmartSale(await applyPayload({ ...sale, ...from, notes: 'Late' }))
  expect(first).toMatchObject({ success: true, data: { status: 'success' } })
  expect(again.data).toEqual(first.data)
  expect(world.get(DailySales).all.filter(({ amount }) => amount === 200)).toHaveLength(1)

  // A status of 200 and the word success aren't enough: this body names no sale, so the service
  // reports it as not saved.
  await order('fail', { path: '/api/sales/smart-sale/apply', status: 200, body: { status: 'success' } })
  expect(await service.applySmartSale(await applyPayload({ ...sale, ...from }))).toMatchObject({
    success: false,
    code: NOT_SAVED,
  })
})

test('what was said about a doubtful cell reaches the server', async () => {
  const { service, shop, world } = await read()
  const doubt = {
    shopId: shop.id,
    field: 'sale',
    rule: 'math',
    acceptedSuggested: true,
    userValue: 12,
    clientRowId: '',
  }
  expect(await service.resolveSmartSaleDoubt(doubt)).toBe(true)
  // A refused answer comes back as false and isn't thrown. It also leaves no trace: the list below
  // holds the first doubt alone.
  expect(await service.resolveSmartSaleDoubt({ ...doubt, shopId: 'other' })).toBe(false)
  const seen = await (await world.fetch(new Request('http://localhost/standin/world'))).json()
  // The phone number isn't part of the doubt that was passed in; it is that of the signed-in
  // person.
  expect(seen.sale_doubts).toEqual([
    { shop_id: shop.id, field: 'sale', rule: 'math', accepted_suggested: true, user_value: 12, phone: SALESMAN },
  ])
})
