import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { hasUnverifiedApply, readSmartPurchaseDraft } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { PurchaseSummaryState } from './PurchaseSummaryState.ts'
import { photosOfBill } from './photosOfBill.ts'
import { headingOf, QuantityState } from './QuantityState.ts'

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

test('what is hidden counts too, and what was read stays, whatever its kind and however new', async () => {
  const { app, input, idOf } = await goods()
  const [fort, beer, rum] = [idOf('Old Fort'), idOf('Kingbird'), idOf('Coral Bay')]
  const ofBill = { confidence: 1, costPrice: 1000, amount: 6000, dutyPerBottle: 0, notes: [] }
  const read = { quantities: new Map([fort, beer, rum].map((id) => [id, 6])), meta: new Map([[rum, ofBill]]) }
  // The shop has got this one since its goods were loaded.
  const products = input.products.filter(({ id }) => id !== rum)
  const state = new QuantityState(app, { ...input, ...read, products })
  expect(await state.findMissing()).toBe(0)
  state.find('FORT')
  state.type(fort, '007')
  expect(state.visible.every(({ name }) => name === 'Old Fort')).toBe(true)
  expect(state.summaryItems.map(({ productId, quantity }) => [productId, quantity]).toSorted()).toEqual(
    [
      [fort, 7],
      [beer, 6],
      [rum, 6],
    ].toSorted(),
  )
  // What the bill says is owed, not what the shop has paid before.
  expect(state.summaryItems.find(({ productId }) => productId === rum)?.costPrice).toBe(1000)
  state.step(fort, 0)
  expect([state.typed.get(fort), state.entries.length]).toEqual(['', 2])
})

test('once a new shop has brands, their shelf is known: as “—” he would think that his bottles are still to be typed', async () => {
  const { app, input, idOf } = await goods()
  const state = new QuantityState(app, { ...input, products: [], stock: new Map() })
  const fort = idOf('Old Fort')
  expect(state.stockOf(fort)).toBeUndefined()
  await state.loadGoods()
  expect(state.stockOf(fort)).toBe(input.stock.get(fort)!.quantity)
})

test('headings follow the server’s order until something is searched', async () => {
  const { app, input } = await goods()
  const state = new QuantityState(app, input)
  expect([...new Set(state.visible.map(headingOf))]).toEqual(['recentlyPurchased', 'inStock', 'otherProducts'])
  expect(state.visible).toBe(state.products)
  state.chooseRange('750ml (Full)')
  expect(state.isGrouped).toBe(false)
  expect(state.visible.length).toBe(state.ranges.find(({ label }) => label === state.range)?.count)
  state.showAll()
  expect(state.isGrouped).toBe(true)
})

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
  const items = [item, { ...item }, { ...item }, { ...item, productId: 'b', costPrice: 5 }]
  const state = new PurchaseSummaryState(app, { shopId: input.shop.id, day: input.day, items, photos: [] })
  expect(state.warnings).toEqual([
    '3 items have ₹0 rate — total may be incomplete.',
    '1 brand appears more than once — please verify with the supplier.',
    'Invoice / Receipt number is empty.',
  ])
  state.setQuantity(item, 0)
  expect(state.items).toHaveLength(3)
})

test('whoever goes back for a forgotten product finds his corrections, and what he said of the delivery', async () => {
  const { app, open, input, idOf } = await goods()
  const [fort, rum] = [idOf('Old Fort'), idOf('Coral Bay')]
  const state = new QuantityState(app, input)
  state.type(fort, '12')
  const summary = state.toSummary()
  summary.setVendor({ id: 'v', name: 'Deccan' })
  summary.setNumber('D-9')
  summary.setTcs(false)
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
  state.keepOnLeaving()()
  await settle()
  const next = new QuantityState(open(), input)
  await next.bringBack()
  const later = next.toSummary()
  expect([later.vendor?.name, later.number, later.hasTcs, later.items.length]).toEqual(['Deccan', 'D-9', false, 2])
  expect(await later.gatePass[0]!.photo.text()).toBe('pass')
})

test.each([
  [true, 1.02],
  [false, 1],
])('a bill is owed as it is printed; with tax: %s', async (hasTcs, share) => {
  const { app, input, idOf } = await goods()
  const state = new QuantityState(app, input)
  state.type(idOf('Old Fort'), '12')
  const summary = state.toSummary()
  summary.setTcs(hasTcs)
  const total = Math.round(state.total * share)
  expect(summary.totals.total).toBe(total)
  expect((await summary.submit()).purchase?.totalAmount).toBe(total)
})

test('a delivery that may have arrived comes back as it was sent, and not as another one', async () => {
  const { app, open, world, clock, input, idOf, order } = await goods()
  const state = new QuantityState(app, input)
  const afterRestart = async () => {
    const next = new QuantityState(open(), input)
    await next.bringBack()
    return next
  }
  state.type(idOf('Old Fort'), '6')
  const summary = state.toSummary()
  summary.setNumber('D-8')
  const path = '/api/inventory/purchases'
  await order('fail', { path, method: 'POST', cut: true })
  await order('delay', { path, method: 'POST', ms: 1000 })
  const sending = summary.submit()
  await settle()
  // It has arrived. Neither the answer nor the list in which it stands comes back.
  await order('fail', { path, method: 'GET', cut: true })
  await clock.move(1000)
  expect((await sending).end).toBe('unknown')
  // Tomorrow's page has a list of its own.
  const tomorrow = new QuantityState(open(), { ...input, day: '2026-01-06' as BookingDay })
  expect([await tomorrow.dayInDoubt(), await (await afterRestart()).dayInDoubt()]).toEqual([input.day, undefined])
  const later = await afterRestart()
  const leftOpen = await afterRestart()
  expect(later.toSummary().warnings[0]).toMatch('may be booked already')
  expect(await later.isBooked()).toBe(true)
  later.type(idOf('Old Fort'), '5')
  expect(await later.isBooked()).toBe(false)
  state.type(idOf('Old Fort'), '7')
  expect(state.toSummary()).toBe(summary)
  expect((await summary.submit()).end).toBe('saved')
  expect(world.get(Purchases).all.filter(({ number }) => number === 'D-8')).toHaveLength(1)
  expect(state.toSummary()).not.toBe(summary)
  const next = await afterRestart()
  expect(next.entries).toEqual([])

  // What turns out to be booked takes nothing along of the next delivery.
  next.type(idOf('Old Fort'), '3')
  next.keepOnLeaving()()
  await settle()
  await leftOpen.startAnew()
  expect((await afterRestart()).entries).toHaveLength(1)
})

test('another delivery on a bill of the same number isn’t taken for the one that was on its way', async () => {
  const { open, input, idOf, order, clock } = await goods()
  const counted = async () => {
    const state = new QuantityState(open(), input)
    await state.bringBack()
    state.type(idOf('Old Fort'), '6')
    const summary = state.toSummary()
    summary.setNumber('1')
    return summary
  }
  expect((await (await counted()).submit()).end).toBe('saved')
  await order('delay', { path: '/api/inventory/purchases', method: 'POST', ms: 1000, before: true })
  void (await counted()).submit()
  await settle()
  // However late he looks: forgotten, it would be entered once more.
  clock.set(new Date(clock.now().getTime() + 3 * 86_400_000))
  const later = new QuantityState(open(), input)
  await later.bringBack()
  expect([later.wasSent, await later.isBooked()]).toEqual([true, false])
})

test('a delivery that two windows have brought back is booked once, also when it was changed in the second', async () => {
  const { open, world, input, idOf } = await goods()
  const visit = async () => {
    const state = new QuantityState(open(), input)
    await state.bringBack()
    return state
  }
  const before = world.get(Purchases).all.length
  const booked = () => world.get(Purchases).all.length - before
  const counted = await visit()
  counted.type(idOf('Old Fort'), '6')
  counted.keepOnLeaving()()
  await settle()
  const [first, second] = [await visit(), await visit()]
  await Promise.all([first, second].map((state) => state.toSummary().submit()))
  expect(booked()).toBe(1)
  second.type(idOf('Old Fort'), '7')
  second.keepOnLeaving()()
  expect((await second.toSummary().submit()).end).toBe('refused')
  expect([booked(), (await visit()).entries]).toEqual([1, []])
})

test('a bill that was read and is open in two windows is booked once', async () => {
  const { app, open, world, input, idOf } = await goods()
  const draft = readSmartPurchaseDraft(new JsonFields({}), app.platform.clock.now())
  const draftKey = await app.get(SmartPurchaseDraftService).saveNew({ ...draft, key: 'bill' })
  const before = world.get(Purchases).all.length
  const read = { ...input, quantities: new Map([[idOf('Old Fort'), 6]]), draftKey }
  const [first, second] = [app, open()].map((window) => new QuantityState(window, read).toSummary())
  expect([(await first!.submit()).end, (await second!.submit()).end]).toEqual(['saved', 'refused'])
  expect(world.get(Purchases).all.length - before).toBe(1)
})

test('a bill that was entered by hand, with an answer that was lost, isn’t booked once more from its photos', async () => {
  const { app, open, world, clock, input, idOf, order } = await goods()
  const draft = readSmartPurchaseDraft(new JsonFields({}), app.platform.clock.now())
  const draftKey = await app.get(SmartPurchaseDraftService).saveNew({ ...draft, key: 'bill' })
  const before = world.get(Purchases).all.length
  const summaryIn = (window: typeof app) =>
    new QuantityState(window, { ...input, quantities: new Map([[idOf('Old Fort'), 6]]), draftKey }).toSummary()
  // The page of that bill asks for a look into the history as long as this is true.
  const mayBeBooked = async () => hasUnverifiedApply((await open().get(SmartPurchaseDraftService).getDraft(draftKey))!)
  const path = '/api/inventory/purchases'
  const summary = summaryIn(app)
  await order('fail', { path, method: 'POST', status: 400 })
  expect([(await summary.submit()).end, await mayBeBooked()]).toEqual(['refused', false])
  const other = summaryIn(open())
  await order('fail', { path, method: 'POST', status: 400 })
  expect((await other.submit()).end).toBe('refused')

  await order('fail', { path, method: 'POST', cut: true })
  await order('delay', { path, method: 'POST', ms: 1000 })
  const sending = summary.submit()
  await settle()
  expect(await mayBeBooked()).toBe(true)
  await order('fail', { path, method: 'GET', cut: true })
  await clock.move(1000)
  expect((await sending).end).toBe('unknown')
  for (const window of [summaryIn(open()), other, other]) expect((await window.submit()).end).toBe('refused')
  expect([await mayBeBooked(), world.get(Purchases).all.length - before]).toEqual([true, 1])
})

test('a delivery that was counted is there after a restart, with its bill', async () => {
  const { open, input, idOf } = await goods()
  const visit = async () => {
    const state = new QuantityState(open(), input)
    const leave = state.keepOnLeaving()
    return { state, leave, savedAt: await state.bringBack() }
  }
  const first = await visit()
  expect(first.savedAt).toBeUndefined()
  first.state.type(idOf('Old Fort'), '6')
  // The second page is there before the first one shows.
  void first.state.setPhotos([{ photo: new Blob(['bill']) }])
  await first.state.setPhotos([...first.state.wantedPhotos(), { photo: new Blob(['page 2']) }])
  first.leave()
  await settle()

  const second = await visit()
  expect([second.savedAt !== undefined, second.state.total]).toEqual([true, first.state.total])
  expect(await Promise.all(second.state.photos.map(({ photo }) => photo.text()))).toEqual(['bill', 'page 2'])
})
