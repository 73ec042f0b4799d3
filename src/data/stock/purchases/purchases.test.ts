/*
 * Checks how the answers of the server about purchases are read, where a wrong figure could be
 * taken for a debt or a stock count. Canned bodies are put in place of the backend's own answers,
 * and then the client for short deliveries or the purchase reader has to deal with them. The two
 * differ in strictness. The client gives undefined for a whole answer as soon as one part doesn't
 * fit, while the reader fills gaps from other fields.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ApiShortRecoveryClient, type ShortInvoice } from './ShortRecoveryClient.ts'
import { readStockPurchase } from './StockPurchase.ts'

const PURCHASES = '/api/inventory/purchases'

async function client() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  // The order named 'fail' also serves for a good answer: with status 200 and a body it replaces
  // what the backend would have said. It holds for one call, so it has to be given again before
  // each request.
  const answer = (path: string, data: object) =>
    phone.order('fail', { path: `${PURCHASES}${path}`, method: 'GET', status: 200, body: { data } })
  return { answer, shopId: phone.world.get(Shops).all[0]!.id, short: phone.app.get(ApiShortRecoveryClient) }
}

// A vendor_id of null must neither drop the purchase from the list nor void it. Its recoveries are
// then accepted too, since null there agrees with the null of the invoice.
test('a purchase whose supplier nobody knows is listed with the others', async () => {
  const { answer, short, shopId } = await client()
  const items = [{ product_id: 'p', short_received: 2 }]
  await answer('?', {
    purchases: ['v', null].map((vendor_id, at) => ({ id: `${at}`, shop_id: shopId, vendor_id, items })),
  })
  const { invoices } = (await short.listShortInvoices(shopId, 0))!
  expect(invoices.map(({ vendorId }) => vendorId)).toEqual(['v', null])
  await answer('/1/short-recoveries', { purchase_id: '1', shop_id: shopId, vendor_id: null, lines: [] })
  expect(await short.getRecoveries(invoices[1]!)).toEqual({ lines: [] })
})

test('a list with one wrong figure, or of another shop, is none', async () => {
  const { answer, short, shopId } = await client()
  const list = async (item: object, more: object = {}) => {
    const items = [{ product_id: 'p', product_name: 'Fort', size: '90', ...item }]
    const purchase = { id: '1', shop_id: shopId, vendor_id: 'v', receipt_no: 7, invoice_number: null, items, ...more }
    // The second purchase has no lines. It yields no invoice but still counts in `fetched`, which
    // is why 2 are fetched and one is listed.
    await answer('?', { purchases: [purchase, { ...purchase, id: '2', items: null }], total: 30 })
    return short.listShortInvoices(shopId, 0)
  }
  // The receipt number arrives as the number 7 and is kept as text.
  expect(await list({ short_received: 2.0 })).toMatchObject({
    invoices: [{ id: '1', number: '7', totalShort: 2, productNames: new Map([['p', 'Fort 90']]) }],
    total: 30,
    fetched: 2,
  })
  // A half bottle, a negative count or a figure sent as text voids the entire list, not just its
  // line.
  for (const short_received of [2.5, -1, '2']) expect(await list({ short_received })).toBeUndefined()
  expect(await list({}, { shop_id: 'other' })).toBeUndefined()
})

// Two sums have to hold: billed less initially received is what was short (24 - 19 = 5), and that
// less the recovered is outstanding (5 - 2 = 3).
test('what was missing of a purchase has to add up, and to belong to it', async () => {
  const { answer, short } = await client()
  const invoice = { id: '1', shopId: 's', vendorId: 'v', productNames: new Map([['p', '']]) } as unknown as ShortInvoice
  const line = { purchase_item_id: 'i', product_id: 'p', billed: 24, initially_received: 19 }
  const read = async (change: object, of: object = {}) => {
    const lines = [{ ...line, short_received: 5, recovered: 2, outstanding: 3, ...change }]
    await answer('/1/short-recoveries', { purchase_id: '1', shop_id: 's', vendor_id: 'v', lines, ...of })
    // A refused answer gives undefined here, which stays distinct from 0 for an accepted one
    // without lines.
    return (await short.getRecoveries(invoice))?.lines.length
  }
  expect(await read({})).toBe(1)
  // In turn: 5 - 2 isn't 2, 23 - 19 isn't 5, a figure is missing, and product q isn't among the
  // invoice's productNames.
  const wrong = [{ outstanding: 2 }, { billed: 23 }, { recovered: null }, { product_id: 'q' }]
  for (const change of wrong) expect(await read(change)).toBeUndefined()
  // Supplier, shop and purchase in the answer must each equal those of the invoice asked about, or
  // figures of another bill would be shown under it.
  for (const of of [{ vendor_id: 'w' }, { shop_id: 't' }, { purchase_id: '2' }, { lines: null }]) {
    expect(await read({}, of)).toBeUndefined()
  }
})

test('a purchase is read by every name its figures have had, and completed where they are missing', () => {
  const read = (json: JsonObject) => readStockPurchase(new JsonFields(json))
  // The subtotal of 0 gives way to the sum of the lines, 100 + 50 = 150, though they name their
  // amounts differently and one is text. Tax of 2 % makes 3, and the total 153.
  expect(read({ items: [{ total_amount: 100 }, { totalCost: '50' }], subtotal: 0 })).toMatchObject({
    subtotal: 150,
    taxAmount: 3,
    totalAmount: 153,
    status: 'pending',
  })
  const product = { name: 'Fort', brand: { name: 'Old' }, size: 750, mrp: 120, display_name: 'Old Fort' }
  // The quantity is cut down to 2, not rounded to 3. Without a cost the line is valued at the mrp,
  // 2 × 120 = 240, and the size of the product wins over that of the line.
  expect(read({ items: [{ quantity: 2.9, product, size: '90' }] }).items).toEqual([
    expect.objectContaining({
      productName: 'Fort',
      brandName: 'Old',
      size: '750',
      quantity: 2,
      totalAmount: 240,
      displayName: 'Old Fort',
    }),
  ])
  // What came free is no more than that.
  const free = { quantity: 2, product, cost_price: 0, total_amount: 0 }
  // A cost of 0 that was given is a value, not a gap, so the mrp must not take its place.
  expect(read({ items: [free] }).items).toMatchObject([{ costPrice: 0, totalAmount: 0 }])
  expect(
    read({ status: 'Received', created_by_user: { first_name: 'Deepa', role: 'manager' }, received_at: '2026-01-02' }),
  ).toMatchObject({
    status: 'received',
    createdByName: 'Deepa',
    createdByRole: 'manager',
    approvedAt: expect.any(Date),
  })
  // The creator may come as created_by or inside the user object, and a created_by_id of null must
  // not stop the search for it.
  for (const by of [{ created_by: 'd' }, { created_by_id: null, created_by: 'd' }, { created_by_user: { id: 'd' } }]) {
    expect(read(by).createdById).toBe('d')
  }
})
