/*
 * Follows a delivery that is counted by hand from the list of products to the booked purchase,
 * against the backend of `testApp`. Quantities are typed into a `QuantityState`, and its
 * `toSummary()` gives the state that is submitted. `open()` gives another app on the same phone,
 * as after a restart or in a second window; what was kept there can be read once `entry.ready` is
 * awaited. `order` makes requests fail or wait, `settle` lets started work finish, and `world`
 * shows what was really booked.
 */
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { hasUnverifiedApply, readSmartPurchaseDraft } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { type CountedGoods, PurchaseSummaryState } from './PurchaseSummaryState.ts'
import { photosOfBill } from './photosOfBill.ts'
import { headingOf, QuantityState } from './QuantityState.ts'

/**
 * Signs in first, then loads the goods of the first shop as the page before this one would hand
 * them over. The day is fixed, so tests that are about the day set their own. `idOf` finds a
 * product by its exact name and throws for one that isn't loaded.
 */
async function goods() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shop = phone.world.get(Shops).all[0]!
  const list = new ProductProvider(phone.app)
  await list.loadProducts({ shopId: shop.id, limit: 4000, purchasePriority: true })
  const { products, stock = new Map() } = list
  const idOf = (brand: string) => products.find(({ name }) => name === brand)!.id
  const input = { shop, category: 'English', day: '2026-01-05' as BookingDay, products, stock } as const
  return { ...phone, input, idOf }
}

// The bill brings 6 each of three products, and three things may lose them: a search that hides
// them, another kind, and a list that was loaded too early.
test('what is hidden counts too, and what was read stays, whatever its kind and however new', async () => {
  const { app, input, idOf } = await goods()
  const [fort, beer, rum] = [idOf('Old Fort'), idOf('Kingbird'), idOf('Coral Bay')]
  const ofBill = { confidence: 1, costPrice: 1000, amount: 6000, dutyPerBottle: 0, notes: [] }
  // Only the rum has details from the bill: 6 bottles at 1000 make its amount of 6000.
  const read = { quantities: new Map([fort, beer, rum].map((id) => [id, 6])), meta: new Map([[rum, ofBill]]) }
  // The shop has got this one since its goods were loaded.
  const products = input.products.filter(({ id }) => id !== rum)
  // The rum has a quantity but no product in the list, so there is something to find. 0 means that
  // nothing of the bill is left out, and the summary below has the rum with its 6.
  const state = new QuantityState(app, { ...input, ...read, products })
  expect(await state.findMissing()).toBe(0)
  // The search takes no notice of case, and it narrows `visible` only: beer and rum are still in
  // `summaryItems`.
  state.find('FORT')
  state.type(fort, '007')
  expect(state.visible.every(({ name }) => name === 'Old Fort')).toBe(true)
  // Both sides are sorted the same way, so the order of the lines doesn't matter here. The typed
  // "007" counts as 7.
  expect(state.summaryItems.map(({ productId, quantity }) => [productId, quantity]).toSorted()).toEqual(
    [
      [fort, 7],
      [beer, 6],
      [rum, 6],
    ].toSorted(),
  )
  // What the bill says is owed, not what the shop has paid before.
  expect(state.summaryItems.find(({ productId }) => productId === rum)?.costPrice).toBe(1000)
  // Down to 0 the field becomes empty instead of showing "0", and the line is gone: two of the
  // three entries are left.
  state.step(fort, 0)
  expect([state.typed.get(fort), state.entries.length]).toEqual(['', 2])
})

test('once a new shop has brands, their shelf is known: as “—” he would think that his bottles are still to be typed', async () => {
  const { app, input, idOf } = await goods()
  // Begins with neither products nor stock, so the shelf of a brand is undefined at first, which
  // isn't the same as 0. `loadGoods` has to bring the stock along with the products.
  const state = new QuantityState(app, { ...input, products: [], stock: new Map() })
  const fort = idOf('Old Fort')
  expect(state.stockOf(fort)).toBeUndefined()
  await state.loadGoods()
  expect(state.stockOf(fort)).toBe(input.stock.get(fort)!.quantity)
})

test('headings follow the server’s order until something is searched, also once a brand was added', async () => {
  const { app, input } = await goods()
  const state = new QuantityState(app, input)
  await state.loadGoods()
  // A Set keeps the order in which its values first come up, so this compares the order of the
  // headings.
  expect([...new Set(state.visible.map(headingOf))]).toEqual(['recentlyPurchased', 'inStock', 'otherProducts'])
  // The very same array, not an equal one: as long as nothing narrows the list, it is handed on as
  // it is.
  expect(state.visible).toBe(state.products)
  // A chosen size ends the grouping, and as many rows must show as its own label promises.
  // `showAll` brings the headings back.
  state.chooseRange('750ml (Full)')
  expect(state.isGrouped).toBe(false)
  expect(state.visible.length).toBe(state.ranges.find(({ label }) => label === state.range)?.count)
  state.showAll()
  expect(state.isGrouped).toBe(true)
})

// There are three pages: two of the bill, one of the gate pass. Three addresses fit them all, two
// fit the bill alone and leave the gate pass without one. One address or none fits neither count,
// so no page gets any.
test.each([
  [
    ['/a', '/b', '/c'],
    ['/a', '/b', '/c'],
  ],
  [
    ['/a', '/b'],
    ['/a', '/b', undefined],
  ],
  [['/a'], [undefined, undefined, undefined]],
  [[], [undefined, undefined, undefined]],
])('of two pages of a bill and its gate pass, %j are up already', (imageUrls, addresses) => {
  const page = { path: '', file: new Blob(), isKeptAnyway: false }
  const photos = photosOfBill({ bills: [page, page], gatePasses: [page], imageUrls })
  expect(photos.map(({ address }) => address)).toEqual(addresses)
})

test('what is odd about a delivery is said before it goes', async () => {
  const { app, input } = await goods()
  const item = { productId: 'a', name: 'Fort', size: '', costPrice: 0, dutyFee: 0, quantity: 1, stock: 0 }
  // Three lines of product "a" without a price, and one of "b" at 5. The first warning counts
  // lines and says 3; the second counts products that come up again and says 1, not 2. The number
  // is empty since the input has none.
  const summaryItems = [item, { ...item }, { ...item }, { ...item, productId: 'b', costPrice: 5 }]
  const state = new PurchaseSummaryState(app, input, { summaryItems } as unknown as CountedGoods)
  expect(state.warnings).toEqual([
    '3 items have ₹0 rate — total may be incomplete.',
    '1 brand appears more than once — please verify with the vendor.',
    'Invoice / Receipt number is empty.',
  ])
})

// Each `toSummary()` is asked for anew after going back, so what was said on the first summary
// must have reached the state behind it.
test('whoever goes back for a forgotten product finds his corrections, and what he said of the delivery', async () => {
  const { app, open, input, idOf } = await goods()
  const [fort, rum] = [idOf('Old Fort'), idOf('Coral Bay')]
  const state = new QuantityState(app, input)
  state.type(fort, '12')
  const summary = state.toSummary()
  summary.setVendor({ id: 'v', name: 'Deccan' })
  summary.setNumber('D-9')
  summary.setTcs(false)
  // Typed as 12, corrected to 10. The second summary must say 10, though the list was changed
  // again in between.
  summary.setQuantity(summary.items[0]!, 10)
  const bill = [{ photo: new Blob(['page']) }]
  summary.setBill(bill)
  await settle()
  state.type(rum, '6')
  const again = state.toSummary()
  expect([again.vendor?.name, again.number, again.bill]).toEqual(['Deccan', 'D-9', bill])
  expect(new Map(again.items.map(({ productId, quantity }) => [productId, quantity]))).toEqual(
    new Map([
      [fort, 10],
      [rum, 6],
    ]),
  )

  // Taking the photo of the gate pass may end the app.
  again.setGatePass([{ photo: new Blob(['pass']) }])
  await settle()
  // `keepOnLeaving()` gives back the function to call on leaving; both happen at once here.
  state.entry.keepOnLeaving()()
  await settle()
  const next = new QuantityState(open(), input)
  await next.entry.ready
  const later = next.toSummary()
  // A draft without `hasTcs` is read as having the tax, so false can come back only if it was
  // really stored.
  expect([later.vendor?.name, later.number, later.hasTcs, later.items.length]).toEqual(['Deccan', 'D-9', false, 2])
  expect(await later.gatePass[0]!.photo.text()).toBe('pass')
})

test.each([
  [true, 1.02],
  [false, 1],
])('a bill is owed as it is printed; with tax: %s', async (hasTcs, share) => {
  // The tax is added to the whole sum, which is then rounded once to full rupees: 1005 with 2 % on
  // top is 1025.1, so 1025. The summary and the booked purchase must agree on it.
  const { app, input, idOf } = await goods()
  const state = new QuantityState(app, input)
  state.type(idOf('Old Fort'), '12')
  const summary = state.toSummary()
  summary.setTcs(hasTcs)
  const total = Math.round(state.total * share)
  expect(summary.totals.total).toBe(total)
  expect((await summary.submit()).purchase?.totalAmount).toBe(total)
})

// The doubtful delivery wins over what was chosen: another day and "Beer" are asked for, yet its
// own day and its 6 bottles come up.
test('a delivery that may have arrived comes back locked, and first, whichever day and kind is chosen', async () => {
  const { app, open, world, clock, input, idOf, order } = await goods()
  const state = new QuantityState(app, input)
  state.type(idOf('Old Fort'), '6')
  await state.setPhotos([{ photo: new Blob(['bill']), address: '/bill' }])
  state.toSummary().setNumber('D-8')
  const path = '/api/inventory/purchases'
  await order('fail', { path, method: 'POST', cut: true })
  await order('delay', { path, method: 'POST', ms: 1000 })
  // Not awaited: the answer is held back until the clock moves by 1000 ms further down, so waiting
  // here would never end.
  const sending = state.toSummary().submit()
  await settle()
  // It has arrived. Neither the answer nor the list in which it stands comes back.
  await order('fail', { path, method: 'GET', cut: true })
  // Moved only once the list is set to fail as well. If that could be read, the purchase would be
  // found in it and the end wouldn't be "unknown".
  await clock.move(1000)
  expect((await sending).end).toBe('unknown')
  const later = new QuantityState(open(), { ...input, day: '2026-01-06' as BookingDay, category: 'Beer' })
  await later.entry.ready
  await later.findMissing()
  // He has looked for a brand to add.
  await later.loadGoods()
  // Ignored, since the delivery is locked: the entries below still say 6. Other goods under the
  // same sending could not be told from what may have arrived.
  later.type(idOf('Old Fort'), '7')
  expect([later.isLocked, later.day, later.entries.map(({ quantity }) => quantity)]).toEqual([true, input.day, [6]])
  // Sending it again finds the purchase that is there. It ends as "saved" with the photo's
  // address, and the backend still has one purchase of that number.
  expect(await later.toSummary().submit()).toMatchObject({ end: 'saved', purchase: { receiptImages: ['/bill'] } })
  expect(world.get(Purchases).all.filter(({ number }) => number === 'D-8')).toHaveLength(1)
  // Once it is saved, nothing is left to come back after the next restart.
  const next = new QuantityState(open(), input)
  await next.entry.ready
  expect(next.entries).toEqual([])
})

test('once a delivery in doubt is thrown away, the list is of the day that was chosen', async () => {
  const { app, open, input, idOf, order } = await goods()
  const state = new QuantityState(app, input)
  state.type(idOf('Old Fort'), '6')
  // A 503 doesn't tell whether the purchase was booked, so the end is "unknown". A 400, as in a
  // later test, ends as "refused".
  await order('fail', { path: '/api/inventory/purchases', method: 'POST', status: 503 })
  expect((await state.toSummary().submit()).end).toBe('unknown')
  const later = new QuantityState(open(), { ...input, day: '2026-01-06' as BookingDay })
  await later.entry.ready
  expect([later.entries.length, later.day]).toEqual([1, input.day])
  // Its only product is deleted: else nothing could ever end it, and it comes first each time.
  later.products = []
  expect(later.toSummary().isEmpty).toBe(false)
  // Dropping it frees the page: the summary is empty, and the day is the one that was chosen for
  // this visit instead of the old delivery's.
  await later.entry.drop()
  expect([later.toSummary().isEmpty, later.day]).toEqual([true, '2026-01-06'])
})

test('what is corrected goes with all its goods, or not at all', async () => {
  const { app, open, input, idOf, order } = await goods()
  const state = new QuantityState(app, input)
  for (const brand of ['Old Fort', 'Coral Bay']) state.type(idOf(brand), '6')
  const path = '/api/inventory/purchases'
  await order('fail', { path, method: 'POST', status: 503 })
  expect((await state.toSummary().submit()).end).toBe('unknown')
  // Of another kind than this page lists.
  const products = input.products.filter(({ id }) => id !== idOf('Coral Bay'))
  // The rum is in the kept delivery but not in this list, so its product has to be fetched before
  // the delivery can go.
  const later = new QuantityState(open(), { ...input, products })
  await later.entry.ready
  await later.entry.look()
  // After this the lock is off, and the 12 typed next counts.
  await later.entry.correct()
  later.type(idOf('Old Fort'), '12')
  // The rum can't be fetched, so the first try is refused rather than sent with the Old Fort
  // alone. The next try gets through with both.
  await order('fail', { path: '/api/inventory/products', method: 'GET', status: 504 })
  expect((await later.toSummary().submit()).end).toBe('refused')
  const { purchase } = await later.toSummary().submit()
  // Without a comparison, `toSorted` compares numbers as text: "12" comes before "6".
  expect(purchase?.items.map(({ quantity }) => quantity).toSorted()).toEqual([12, 6])
})

test('an empty list that stayed open overnight goes on with the clock, and what is counted then waits for that day', async () => {
  const { app, open, clock, input, idOf } = await goods()
  const today = '2026-01-15' as BookingDay
  const state = new QuantityState(app, { ...input, day: today })
  expect(state.day).toBe(today)
  // One day in milliseconds. Nothing is counted yet, so the day moves on with the clock; what is
  // typed afterwards is kept for the 16th and found there.
  await clock.move(86_400_000)
  expect(state.day).toBe('2026-01-16')
  state.type(idOf('Old Fort'), '6')
  state.entry.keepOnLeaving()()
  await settle()
  const later = new QuantityState(open(), { ...input, day: '2026-01-16' as BookingDay })
  await later.entry.ready
  expect([later.entries.length, later.day]).toEqual([1, '2026-01-16'])
})

test('a bill that was read and is open in two windows is booked once', async () => {
  const { app, open, world, input, idOf } = await goods()
  const draft = readSmartPurchaseDraft(new JsonFields({}), app.platform.clock.now())
  const draftKey = await app.get(SmartPurchaseDraftService).saveNew({ ...draft, key: 'bill' })
  const before = world.get(Purchases).all.length
  const read = { ...input, quantities: new Map([[idOf('Old Fort'), 6]]), draftKey }
  // Both windows are ready before either submits, so the second can't have learnt of the first
  // one's purchase when it was opened. They share only the `draftKey`.
  const [first, second] = [app, open()].map((window) => new QuantityState(window, read).toSummary())
  expect([(await first!.submit()).end, (await second!.submit()).end]).toEqual(['saved', 'refused'])
  // Compared with the count from before, as the backend may have purchases of its own.
  expect(world.get(Purchases).all.length - before).toBe(1)
})

test('a bill that was entered by hand, with an answer that was lost, isn’t booked once more from its photos', async () => {
  const { app, open, world, clock, input, idOf, order } = await goods()
  const draft = readSmartPurchaseDraft(new JsonFields({}), app.platform.clock.now())
  const draftKey = await app.get(SmartPurchaseDraftService).saveNew({ ...draft, key: 'bill' })
  const before = world.get(Purchases).all.length
  // Each call is another page on the same bill, with the same `draftKey`.
  const summaryIn = (window: typeof app) =>
    new QuantityState(window, { ...input, quantities: new Map([[idOf('Old Fort'), 6]]), draftKey }).toSummary()
  // The page of that bill asks for a look into the history as long as this is true.
  const mayBeBooked = async () => hasUnverifiedApply((await open().get(SmartPurchaseDraftService).getDraft(draftKey))!)
  const path = '/api/inventory/purchases'
  const summary = summaryIn(app)
  await order('fail', { path, method: 'POST', status: 400 })
  // A 400 is a clear no: nothing was booked, so the mark that it may be booked is off again and
  // the bill can be tried once more.
  expect([(await summary.submit()).end, await mayBeBooked()]).toEqual(['refused', false])
  const other = summaryIn(open())
  await order('fail', { path, method: 'POST', status: 400 })
  expect((await other.submit()).end).toBe('refused')

  await order('fail', { path, method: 'POST', cut: true })
  await order('delay', { path, method: 'POST', ms: 1000 })
  const sending = summary.submit()
  await settle()
  // True while the request is still under way: an app that ends now must find the mark.
  expect(await mayBeBooked()).toBe(true)
  await order('fail', { path, method: 'GET', cut: true })
  await clock.move(1000)
  expect((await sending).end).toBe('unknown')
  // Neither a new page nor one that was open before may book it now. `other` tries twice, since
  // its first refusal mustn't clear the way for the second.
  for (const window of [summaryIn(open()), other, other]) expect((await window.submit()).end).toBe('refused')
  expect([await mayBeBooked(), world.get(Purchases).all.length - before]).toEqual([true, 1])
})

test('a delivery that was counted is there after a restart, with its bill', async () => {
  const { open, input, idOf } = await goods()
  // One visit to the page in a newly opened app. `savedAt` is read after `ready`, when it is known
  // whether something was kept.
  const visit = async () => {
    const state = new QuantityState(open(), input)
    const leave = state.entry.keepOnLeaving()
    await state.entry.ready
    return { state, leave, savedAt: state.entry.lyingSince }
  }
  const first = await visit()
  expect(first.savedAt).toBeUndefined()
  first.state.type(idOf('Old Fort'), '6')
  // The second page is there before the first one shows.
  void first.state.setPhotos([{ photo: new Blob(['bill']) }])
  // The first call wasn't awaited, so `photos` may not have its page yet. `wantedPhotos()` has it
  // already; building on `photos` could lose the first page.
  await first.state.setPhotos([...first.state.wantedPhotos(), { photo: new Blob(['page 2']) }])
  first.leave()
  await settle()

  const second = await visit()
  // The first visit found nothing kept, the second finds a time, the same total and both pages in
  // their order.
  expect([second.savedAt !== undefined, second.state.total]).toEqual([true, first.state.total])
  expect(await Promise.all(second.state.photos.map(({ photo }) => photo.text()))).toEqual(['bill', 'page 2'])
})
