/*
 * Pins down what a delivery costs and how it goes out to the server. The tables feed line sums
 * into purchaseTotals, and its result on into taxAndRoundOff, so both are held to the same paise.
 * Two tests then look at the request body itself: which fields are left out, and how day and
 * amounts are written. The last one sends a purchase through the service to the test backend, and
 * follows it to the shelf and back through the reader.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { writtenPurchase } from '#unopened/purchases/purchases/writtenPurchase.ts'
import { purchaseTotals, taxAndRoundOff, writtenPurchaseRequest } from './newPurchase.ts'
import { readStockPurchase } from './StockPurchase.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

// In each row subtotal, tax and roundOff add up to total. For 0.49 the tax of 0.98 paise is shown
// as 0.01, yet the total comes from 0.4998 and rounds to 0; from the shown 0.50 it would become 1.
// The row of 1225 makes 1249.5, and the half goes up to 1250.
test.each([
  [[1000, 234.5], { subtotal: 1234.5, tax: 24.69, roundOff: -0.19, total: 1259 }],
  [[1225], { subtotal: 1225, tax: 24.5, roundOff: 0.5, total: 1250 }],
  [[0.49], { subtotal: 0.49, tax: 0.01, roundOff: -0.5, total: 0 }],
  [[999], { subtotal: 999, tax: 19.98, roundOff: 0.02, total: 1019 }],
  [[0.1, 0.2], { subtotal: 0.3, tax: 0.01, roundOff: -0.31, total: 0 }],
  [[], { subtotal: 0, tax: 0, roundOff: 0, total: 0 }],
])('what %j costs', (lines, totals) => {
  expect(purchaseTotals(lines)).toEqual(totals)
})

// A printed total wins over the computed one and isn't rounded to rupees: 5826.24 stays. The tax
// is worked out all the same, so for 3456 on a bill of 3456 the roundOff has to cancel it in full,
// with -69.12.
test.each([
  [[3456], 3456, { tax: 69.12, roundOff: -69.12, total: 3456 }],
  [[5712], 5826.24, { tax: 114.24, roundOff: 0, total: 5826.24 }],
  [[5712], 5826, { tax: 114.24, roundOff: -0.24, total: 5826 }],
])('what lines of %j cost on a bill of %s', (lines, printed, totals) => {
  expect(purchaseTotals(lines, printed)).toMatchObject(totals)
})

// The limit is one rupee between lines and total. 3456.40 against 3456 leaves -0.40, so no tax is
// shown and the rest is the round-off. 1234.50 against 1259 leaves 24.50, so tax and roundOff pass
// through as they were.
test.each([
  [[3456], 3456, { tax: undefined, roundOff: 0 }],
  [[3456.4], 3456, { tax: undefined, roundOff: -0.4 }],
  [[1000, 234.5], undefined, { tax: 24.69, roundOff: -0.19 }],
])('what stands between lines of %j and a total of %s', (lines, printed, expected) => {
  // The two functions name tax and total differently, so these are renamed before the result is
  // handed on.
  const { tax: taxAmount, total: totalAmount, ...totals } = purchaseTotals(lines, printed)
  expect(taxAndRoundOff({ ...totals, taxAmount, totalAmount })).toEqual(expected)
})

test('only what was given is written', () => {
  const item = { productId: 'a', quantity: 2, unitPrice: 500, totalPrice: 1000 }
  const request = {
    shopId: 's',
    items: [{ ...item, dutyFee: 0 }],
    receiptDate: '2026-01-06' as BookingDay,
    receiptImages: [],
  }
  // Midnight in Singapore, at UTC+8, would be 16:00 UTC on the day before. The expected 18:30 is
  // midnight at UTC+5:30, so the zone of the phone must have no influence on the day that is sent.
  vi.stubEnv('TZ', 'Asia/Singapore')
  const receipt_date = '2026-01-05T18:30:00.000Z'
  const items = [{ product_id: 'a', quantity: 2, unit_price: 500, total_price: 1000 }]
  // vendor_id goes as null when there is no supplier, while a duty of 0 and an empty list of
  // pictures are dropped.
  const bare = { shop_id: 's', vendor_id: null, items, total_amount: 1020, round_off: 0, receipt_date }
  expect(writtenPurchaseRequest(request)).toEqual(bare)
  // Empty notes are still written, because just undefined counts as not given.
  const more = { vendorId: 'v', notes: '', receiptNumber: 'A-1', receiptImages: ['/a'], receiptNotes: 'wet' }
  expect(writtenPurchaseRequest({ ...request, items: [{ ...item, dutyFee: 5 }], ...more })).toEqual({
    ...{ ...bare, vendor_id: 'v', items: [{ ...items[0], duty_fee: 5 }] },
    ...{ notes: '', receipt_no: 'A-1', receipt_images: ['/a'], receipt_notes: 'wet' },
  })
})

test('a line is written to the paisa', () => {
  const line = { productId: 'a', quantity: 12, unitPrice: 1190.35, totalPrice: 12 * 1190.35 }
  const { items } = writtenPurchaseRequest({ shopId: 's', items: [line], receiptDate: '2026-01-06' as BookingDay })
  expect(items).toMatchObject([{ total_price: 14284.2 }])
})

// The third column is how many bottles the shelf gains: an approved purchase adds its 6 at once, a
// pending one adds none.
test.each([
  ['9000000001', 'approved', 6],
  ['9000000003', 'pending', 0],
])('a purchase that %s enters by hand is %s', async (person, status, more) => {
  const phone = testApp()
  await signIn(phone, person)
  const [shop] = phone.world.get(Shops).all
  // A function, so that the shelf is read anew after the purchase; a value taken before would hide
  // the change.
  const first = () => phone.world.get(Shelves).of(shop!.id)[0]!
  const before = first().bottles
  const line = { productId: first().product.id, quantity: 6, unitPrice: 100.5, totalPrice: 603 }
  const request = { shopId: shop!.id, items: [line], receiptDate: '2026-01-05' as BookingDay, receiptNumber: 'H-1' }
  const service = phone.app.get(StockPurchaseService)
  const { data, ...answer } = await service.createPurchaseRequest(request, newEntryId())
  expect(answer).toMatchObject({ success: true })
  expect(data).toMatchObject({ status, subtotal: 603, totalAmount: 615, receiptNumber: 'H-1' })
  expect(first().bottles).toBe(before + more)
  // Written out in the server's form and read again, the purchase must come back equal, so writer
  // and reader have to change together.
  expect(readStockPurchase(new JsonFields(writtenPurchase(data!)))).toEqual(data)
  expect(await service.createPurchaseRequest({ ...request, items: [] }, newEntryId())).toMatchObject({
    success: false,
    statusCode: 400,
  })
})
