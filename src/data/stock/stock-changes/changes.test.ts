/*
 * Checks that a shelf's correction is booked once whatever happens to its request, and that
 * requests for new figures are read and decided. `shelf` signs somebody in on a fresh test app and
 * picks the first product of the first shop; `correction` adds a filled form. The tests then tell
 * the server through `order` to lose, refuse or delay a call, move the clock by hand, and compare
 * how the form ended with the bottles that the server holds. An order must be given before the
 * call it is meant for.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { getProductChanges, productChangeDecision } from '#data/stock/products/ProductChangeRequest.ts'
import { StockService } from '#data/stock/stock/StockService.ts'
import { ProductProvider } from '../products/ProductProvider.ts'
import { StockAdjustment } from './StockAdjustment.ts'
import {
  bottlesInShops,
  getStockUpdates,
  getStockUpdatesNow,
  readStockUpdate,
  stockUpdateDecision,
} from './StockUpdateRequest.ts'

const ADJUST = '/api/inventory/stocks/adjust'

async function shelf(person = '9000000003') {
  const phone = testApp()
  await signIn(phone, person)
  const shopId = phone.world.get(Shops).all[0]!.id
  const shelves = phone.world.get(Shelves)
  const productId = shelves.of(shopId)[0]!.product.id
  // Looks the shelf up anew at each call, whereas `before` below is a number that stays as it was
  // at the start.
  const line = (id = productId) => shelves.of(shopId).find(({ product }) => product.id === id)!
  const six = { shopId, productId, quantity: 6, type: 'add', reason: 'Found' } as const
  return { ...phone, shopId, line, six, before: line().bottles }
}

async function correction(person?: string) {
  const phone = await shelf(person)
  const form = new StockAdjustment(phone.app, phone.six)
  form.change({ counted: 6, reason: 'Found' })
  return { ...phone, form }
}

test('a correction whose answer is lost is booked once', async () => {
  const { order, form, line, before } = await correction()
  await order('fail', { path: ADJUST, cut: true })
  // The form looks at the shelf itself: it finds the old figure plus 6, soon enough after the try,
  // and takes that as proof.
  expect(await form.save()).toBe('saved')
  expect([line().bottles, form.newStock]).toEqual([before + 6, before + 6])
})

test('one that never came is sent again while the old figure stands there', async () => {
  const { order, form, line, before, sent } = await correction()
  await order('fail', { path: ADJUST, status: 502 })
  // The shelf still has its old figure and time, so the try is known to be missing and may be sent
  // again.
  expect([await form.save(), form.entry.known]).toEqual(['unknown', 'missing'])
  expect(await form.save()).toBe('saved')
  expect(line().bottles).toBe(before + 6)
  expect(sent.filter((call) => call === `POST ${ADJUST}`)).toHaveLength(2)
})

// The first try reaches the server after 400 seconds, and 200 have passed when it is corrected. A
// pause of 300 makes 500: it is already there. With 185 the second leaves at 385 and takes 20, so
// the first comes in between. With 10 the second is booked at 210, long before it.
test.each([
  ['before the second leaves', 300_000, 0, 'unknown'],
  ['with the second', 185_000, 20_000, 'unknown'],
  ['never', 10_000, 0, 'saved'],
])(
  'a correction is put right, and its first try arrives %s: the figure in the books is told',
  async (_, pause, ms, end) => {
    const { order, form, line, before, clock } = await correction()
    await order('delay', { path: ADJUST, before: true, ms: 400_000 })
    const first = form.save()
    await settle()
    await clock.move(200_000)
    expect([await first, form.entry.known]).toEqual(['unknown', 'missing'])
    await form.entry.correct()
    form.change({ counted: 8 })
    await clock.move(pause)
    if (ms > 0) await order('delay', { path: ADJUST, before: true, ms })
    const second = form.save()
    await settle()
    await clock.move(ms)
    expect([await second, line().bottles]).toEqual([end, before + (end === 'saved' ? 8 : 6)])
    if (end === 'saved') return
    // The form may have found out by itself that the first try came; otherwise somebody has to say
    // so.
    if (form.entry.known !== 'cameAsFirst') await form.entry.say(true)
    // The typed 8 gives way to the 6 that was really booked, and saving again only confirms it.
    expect([form.entry.known, form.quantity, await form.save()]).toEqual(['cameAsFirst', 6, 'saved'])
    expect([form.newStock, line().bottles]).toEqual([before + 6, before + 6])
  },
)

const SHELF = { path: '/api/inventory/stock', method: 'GET' }

test.each([
  ['a colleague has corrected it by as many', 0, 6, false],
  ['the same, and nobody could look before', 60_000, 6, false],
  ['others have sold meanwhile', 60_000, -3, true],
])('whoever counts the shelf says whether it is there: %s', async (_, pause, change, isThere) => {
  const { order, clock, form, six, line, before, world, sent } = await correction()
  // A cut call is booked and loses its answer; a 502 books nothing. The second order holds the
  // call for a second, which leaves time to break the look at the shelf.
  await order('fail', { path: ADJUST, ...(isThere ? { cut: true } : { status: 502 }) })
  await order('delay', { path: ADJUST, ms: 1000 })
  const end = form.save()
  await settle()
  // Only now, after the figure before has been read: without that one the try would not even be
  // sent.
  if (pause) await order('fail', { ...SHELF, status: 400 })
  await clock.move(1000)
  expect(await end).toBe('unknown')
  await clock.move(pause)
  // In the first two cases a colleague's 6 gives exactly the figure that the correction would have
  // made. It proves nothing, since the try was seen missing or a minute has gone by, so the form
  // asks.
  world.get(Shelves).correct(six.shopId, six.productId, change)
  const now = line().bottles
  const toCompare = `In the books now: ${now}, before: ${before}. Count the bottles: if you find ${now}, it is saved.`
  expect([await form.save(), form.entry.known]).toEqual(['unknown', { toCompare }])
  await form.entry.say(isThere)
  expect(await form.save()).toBe('saved')
  // Where the try was missing it is sent now, on top of the colleague's: 6 + 6 = 12 more than
  // before. In the third case it was there already, and 6 - 3 = 3 remain.
  expect(line().bottles).toBe(before + 6 + change)
  expect(sent.filter((call) => call === `POST ${ADJUST}`)).toHaveLength(isThere ? 1 : 2)
})

test('without the figure before, nothing is sent: nobody could tell afterwards', async () => {
  const { order, form, line, before } = await correction()
  // The shelf is read before each first try, and here that fails.
  await order('fail', { ...SHELF, status: 404 })
  expect(await form.save()).toBe('refused')
  expect(line().bottles).toBe(before)
})

test.each([
  [{ new_quantity: 42 }, 42],
  [{ stock: { quantity: 40 } }, 40],
  [{ stock: 38 }, 38],
  [{ new_quantity: 'many' }, undefined],
  ['done', undefined],
])('%j tells the new stock: %s', async (data, figure) => {
  const { app, order, six } = await shelf()
  await order('fail', { path: ADJUST, status: 200, body: { data } })
  // A figure that can't be read is still a success: the bottles are booked, and just the new stock
  // stays unknown.
  expect(await app.get(StockService).adjustStock(six, newEntryId())).toMatchObject({ success: true, data: figure })
})

test('a new figure is set once, and a new price reaches the product', async () => {
  const { app, order, line, shopId } = await shelf()
  const server = app.get(ApiClient)
  const [first] = (await getStockUpdates(server, 'pending', shopId)).data!
  const wanted = (await app.get(ApiClient).get('/api/inventory/stock-update-requests')).data as {
    data: { id: string; product_id: string }[]
  }
  // Taken from the raw answer, because `readStockUpdate` prefers the id inside `product` to
  // `product_id`.
  const { product_id } = wanted.data.find(({ id }) => id === first!.id)!
  // The approval arrives but its answer is lost; the decision must still end as approved.
  await order('fail', { path: '/api/inventory/stock-update-requests', method: 'PUT', cut: true })
  expect(await stockUpdateDecision(app, first!.id, { shopId }).decide('approved')).toBe('approved')
  expect(line(product_id).bottles).toBe(first!.requestedQty)

  const [price] = (await getProductChanges(server)).data!
  expect(await productChangeDecision(app, price!.id).decide('approved')).toBe('approved')
  expect((await getProductChanges(server)).data).toHaveLength(1)
  expect((await getProductChanges(server, 'approved')).data).toHaveLength(1)
})

test('a shop’s first bottles of a product are asked for upon none, and nobody knows of whom a request without a product speaks', async () => {
  const { app, order, shopId, six, before } = await shelf()
  // One product that is on the shelf, one that isn't, and one request that names none.
  // `current_qty` is what stood there when it was asked for, and must not be mixed up with `now`.
  const requests = [{ product_id: six.productId }, { product_id: 'new' }, {}].map((one) => ({ ...one, current_qty: 3 }))
  await order('fail', { path: '/api/inventory/stock-update-requests', status: 200, body: { data: { data: requests } } })
  const { data } = await getStockUpdatesNow(app, 'pending', shopId)
  expect(data?.map(({ now, currentQty }) => [now, currentQty])).toEqual([
    [before, 3],
    [0, 3],
    [undefined, 3],
  ])
})

test('whoever deletes a product sees first how many bottles go from which shop', async () => {
  const { app, order, six, before } = await shelf()
  // Spoils a single reading, so one shop's bottles are undefined while the others are still told.
  // The next call has them all.
  await order('fail', { path: '/api/inventory/stock', method: 'GET', status: 400 })
  const shops = await bottlesInShops(app, six.productId)
  expect(shops.filter(({ bottles }) => bottles === undefined)).toHaveLength(1)
  expect((await bottlesInShops(app, six.productId))[0]).toMatchObject({ id: six.shopId, bottles: before })
  // The shelf could be read and the product isn't on it: that is 0, not undefined.
  expect((await bottlesInShops(app, 'unknown'))[0]?.bottles).toBe(0)
})

test('a request for a product that nobody knows is read all the same', () => {
  const read = (json: object) => readStockUpdate(new JsonFields(json))
  expect([read({}).productName, read({ product: {} }).productName]).toEqual(['', ''])
  // A null status counts as pending, which leaves the request open to a decision.
  expect(read({ status: null, requested_qty: '5' })).toMatchObject({
    status: 'pending',
    requestedQty: 5,
    currentQty: 0,
  })
})

test('a correction shows in the lists of its own shop', async () => {
  const { app, shopId, six, before } = await shelf()
  const products = new ProductProvider(app)
  const shown = (id = six.productId) => products.stock?.get(id)?.quantity
  // The list must be loaded for this shop first: the 99 of another shop is then passed over, while
  // a product new to the list is added.
  await products.loadStock(shopId)
  products.updateLocalStock(before + 6, six.productId, shopId)
  products.updateLocalStock(3, 'new', shopId)
  products.updateLocalStock(99, six.productId, 'another shop')
  expect([shown(), shown('new')]).toEqual([before + 6, 3])
})
