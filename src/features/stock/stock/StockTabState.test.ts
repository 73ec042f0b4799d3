/*
 * Checks StockTabState on a test phone whose world of shops, shelves and sales the tests can
 * change. Each test gets a state that has loaded once, then makes requests fail, moves the clock
 * or alters the world, and looks at what the state shows and how often it asked the server. The
 * expected numbers rest on the goods that the test world gives its shops.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { testPhone } from '#backend/testPhone.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { RegisterDaud } from '#data/stock/register/RegisterDaud.ts'
import { stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { StockTabState } from './StockTabState.ts'

const [STOCK, PRODUCTS] = ['/api/inventory/stock', '/api/inventory/products']

/**
 * The index picks the situation: shop 0 has 87 goods and shop 2 has 2400, while shops 5 and 6 have
 * none.
 */
async function shown(shopAt: number) {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shop = phone.world.get(Shops).all[shopAt]!
  const state = new StockTabState(phone.app, shop.id)
  // load() doesn't wait for the prices, so the clock moves on to let them arrive.
  const load = async () => {
    await state.load()
    await phone.clock.move(100)
  }
  await load()
  // Compares the whole call, so requests to longer paths aren't counted.
  const asked = (path: string) => phone.sent.filter((call) => call === `GET ${path}`).length
  return { ...phone, state, shop, load, asked }
}

test('rows show before their prices, and keep them when a later list can’t be had', async () => {
  const { state, order, load, asked } = await shown(2)
  expect([state.rows.length, state.mrps?.size, asked(PRODUCTS)]).toEqual([2400, 2400, 2])
  await order('fail', { path: PRODUCTS, times: 9, status: 500 })
  await load()
  // hasFailed speaks of the shelf alone; failed prices show in mrpsMissing, and the earlier 2400
  // stay.
  expect([state.mrpsMissing, state.mrps?.size, state.hasFailed]).toEqual([true, 2400, false])
  await order('fail', { path: STOCK, times: 9, status: 500 })
  await load()
  expect([state.hasFailed, state.rows.length]).toEqual([true, 2400])
})

test('the shelf is there again without a network, also after a restart', async () => {
  const { app, order, shop, clock } = await shown(0)
  // What was read is written down a little later.
  await clock.move(2000)
  await order('fail', { path: '/api/inventory', times: 99, status: 503 })
  // A new state has no rows of its own yet: the 87 can only come from what was written down.
  const again = new StockTabState(app, shop.id)
  await again.load()
  await clock.move(100)
  expect([again.rows.length, again.hasFailed, Boolean(again.mrps?.size)]).toEqual([87, true, true])
})

test('what a colleague approves is off the shelf without a reload, and no price is read anew for it', async () => {
  const { app, state, order, shop, world, clock, asked } = await shown(0)
  const chats = app.get(ChatGroupsController)
  await chats.refresh({ force: true })
  const stop = state.follow()
  // Taken before anything happens, so that the checks below count only what the following causes.
  const [bottles, lists, reads] = [state.totals.bottles, asked(PRODUCTS), asked(STOCK)]
  const group = chats.groups.find(
    ({ shopId, operationalProfile }) => shopId === shop.id && operationalProfile === 'sales',
  )
  for (const body of ['The beer has come', 'It is entered']) {
    await order('message', { group_id: group!.id, from: '9000000006', body })
    await chats.refresh({ force: true })
  }
  // Chat messages alone don't lead to a read at once; the one read comes after the clock has moved
  // two minutes.
  expect([state.isLoading, asked(STOCK)]).toEqual([false, reads])
  await clock.move(120_000)
  await expect.poll(() => [state.isLoading, asked(STOCK)]).toEqual([false, reads + 1])
  await order('sheet', { shop_id: shop.id, amount: 4000, yellow: 0 })
  const owner = testPhone(world, 'dev_2_2')
  await owner.signIn('9000000001')
  // The last record is the sheet that was just ordered, so nothing else may add one in between.
  await owner.call(`POST /api/sales/daily-records/${world.get(DailySales).all.at(-1)!.id}/approve`)
  await chats.refresh({ force: true })
  await expect.poll(() => state.totals.bottles).toBeLessThan(bottles)
  // The sale changed quantities but brought no new product id, so the prices weren't asked for.
  expect(asked(PRODUCTS)).toBe(lists)

  // A brand that the shop hasn't had comes with its price.
  const shelves = world.get(Shelves)
  const known = new Set(shelves.of(shop.id).map(({ product }) => product.id))
  // Borrows a product from the shelf of shop 2 that this shop doesn't have.
  const { id } = shelves.of(world.get(Shops).all[2]!.id).find(({ product }) => !known.has(product.id))!.product
  shelves.move(shop.id, id, 12)
  // The move happened in the world only; the new sheet gives the chat refresh something to report,
  // which makes the state read the shelf again.
  await order('sheet', { shop_id: shop.id, amount: 4000 })
  await chats.refresh({ force: true })
  await expect.poll(() => state.mrps?.get(id)).toBeGreaterThan(0)
  stop()
})

test('a size that a chip hasn’t got waits until another one has it', async () => {
  const { state } = await shown(0)
  state.toggleSize('1000')
  expect(state.found).toHaveLength(2)
  state.show('beer_wine')
  // The wanted size is kept but not in force, since no row of this kind has it; otherwise nothing
  // would be found.
  expect([state.size, state.found.length === state.rows.length]).toEqual([undefined, false])
  state.show(undefined)
  expect(state.found).toHaveLength(2)
  // The size is in force again, so the same tap now gives it up and all 87 show.
  state.toggleSize('1000')
  expect(state.found).toHaveLength(87)
})

test('once a delivery has filled up what ran low, all shows again', async () => {
  const { state, shop, world, load } = await shown(0)
  state.show('कम')
  expect(state.found.length).toBe(state.lowCount)
  // Changes only the world, so state.found stays as it is during the loop, until the load.
  for (const { productId } of state.found) world.get(Shelves).move(shop.id, productId, 999)
  await load()
  expect([state.chip, state.found.length]).toEqual([undefined, 87])
})

test('a shop without goods says how far its first stock is', async () => {
  expect((await shown(5)).state.value?.setup).toMatchObject({ jaanch: 'parkhiKePaas' })
  const { state, shop, platform, order, load } = await shown(6)
  expect(state.value?.setup).toMatchObject({ jaanch: 'nahiBheja' })
  // Only the setup state fails. The stock list still answers that it is empty, so there is a
  // value, with "anjaan" in it.
  await order('fail', { path: '/api/inventory/stocks/smart-setup', times: 9, status: 500 })
  await load()
  expect(state.value?.setup).toMatchObject({ jaanch: 'anjaan' })
  // The note on the phone that stock was sent is enough, even while the server can't tell the
  // status.
  platform.preferences.setString(stockSentBy(shop.id), 'true')
  await load()
  expect(state.value?.setup).toMatchObject({ jaanch: 'parkhiKePaas' })
})

test('pages that are under way count as sent, and their many reports lead to one load more', async () => {
  const { app, state, shop, load, clock, asked } = await shown(6)
  // A run without any pages already counts as sent.
  await app.get(RegisterDaud).startRun(shop.id, [], 'opening')
  await load()
  expect(state.value?.setup).toMatchObject({ jaanch: 'parkhiKePaas', run: { shopId: shop.id, jobs: [] } })
  const before = asked(STOCK)
  for (let report = 0; report < 5; report++) void state.load()
  // Not awaited, so that the five requests overlap and are joined into one read.
  await clock.move(1000)
  expect(asked(STOCK) - before).toBe(1)
})
