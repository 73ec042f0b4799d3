/*
 * Tests the copies of answers that the phone keeps for showing when the server can't be reached.
 * Most reads go through a `Load`, which shows a copy together with `hasFailed` and the time it was
 * read. A test typically loads with a network, lets the clock run so that the copy is written,
 * then goes offline and asks again through a newly opened app. Time passes only as the test clock
 * is moved.
 */
import { expect, test } from 'vitest'
import { Load } from '#core/async/Load.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import type { App } from '../App.ts'
import { ApiClient } from './ApiClient.ts'
import { KeptAnswers } from './KeptAnswers.ts'

const [OWNER, MANAGER] = ['9000000001', '9000000003'] as const
const SHOPS = '/api/shops'
const BOX = 'app_cache'

async function phone() {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  await signIn(phone, OWNER)
  const asks = (app: App, path = SHOPS, query = {}) =>
    new Load(app, async (kept) => (await kept.get(ApiClient).get<unknown[]>(path, { query })).data)
  // Gives the number of rows, whether the load failed, and when the rows were read. A copy shows
  // as rows together with a failure, such as [7, true, then].
  const loaded = async (load: Load<unknown[]>) => {
    await load.load()
    return [load.value?.length, load.hasFailed, load.readAt?.getTime()]
  }
  // Copies are written some time after the answer, so a test that needs them in the box must move
  // the clock first.
  const written = () => phone.clock.move(1000)
  const keys = () => phone.platform.boxes.open(BOX).keys()
  return { ...phone, connectivity, asks, loaded, written, keys }
}

test('without a network the last answer to the same question comes back with its age, for showing only', async () => {
  const { app, open, clock, connectivity, asks, loaded, written } = await phone()
  const then = clock.now().getTime()
  expect(await loaded(asks(app))).toEqual([7, false, then])
  await written()
  await clock.move(3_600_000)
  connectivity.become('none')
  const later = open()
  const list = asks(later)
  // More than an hour has passed, yet the age is still that of the first read.
  expect(await loaded(list)).toEqual([7, true, then])
  expect(list.fresh).toBeUndefined()
  expect(await loaded(asks(later, SHOPS, { shop: 'another' }))).toEqual([undefined, true, undefined])
  // Asked directly, without a `Load`, the client fails and doesn't pass off a copy as an answer.
  expect((await later.get(ApiClient).get(SHOPS)).success).toBe(false)
  list.stop()
  expect(list.hasFailed).toBe(true)

  connectivity.become('wifi')
  expect(await loaded(list)).toEqual([7, false, clock.now().getTime()])
})

test('of several answers the oldest gives the age, and one that is missing leaves nothing', async () => {
  const { app, open, clock, connectivity, asks, loaded, written } = await phone()
  const both = (app: App) =>
    new Load(app, async (kept) => {
      const server = kept.get(ApiClient)
      const [shops, vendors] = [await server.get<unknown[]>(SHOPS), await server.get('/api/finance/vendors')]
      return shops.data && vendors.success ? shops.data : undefined
    })
  const then = clock.now().getTime()
  await loaded(asks(app))
  await written()
  connectivity.become('none')
  // The shops have a copy by now, but the vendors were never read, so the callback returns
  // undefined.
  expect(await loaded(both(open()))).toEqual([undefined, true, undefined])
  connectivity.become('wifi')
  await loaded(both(app))
  await written()
  await loaded(asks(app))
  await written()
  connectivity.become('none')
  // The vendors were last read at then + 1000 and the shops again at then + 2000. The older of the
  // two counts.
  expect(await loaded(both(open()))).toEqual([7, true, then + 1000])
})

test('on a slow line the copy is there first, and the answer takes its place', async () => {
  const { app, open, order, clock, asks, loaded, written } = await phone()
  await loaded(asks(app))
  await written()
  await order('delay', { path: SHOPS, ms: 10_000 })
  const list = asks(open())
  const load = list.load()
  await clock.move(4900)
  // The copy appears between 4.9 and 5.1 seconds of waiting. The request goes on meanwhile, so
  // `isLoading` stays true until the answer comes after 10 seconds.
  expect([list.value, list.isLoading]).toEqual([undefined, true])
  await clock.move(200)
  expect([list.value?.length, list.isLoading, list.hasFailed]).toEqual([7, true, true])
  await clock.move(10_000)
  await load
  expect([list.value?.length, list.isLoading, list.hasFailed]).toEqual([7, false, false])
})

test('a refusal deletes the copy, and so does a sign-out', async () => {
  const { app, order, asks, loaded, written, keys, ...rest } = await phone()
  for (const status of [403, 404]) {
    await loaded(asks(app))
    await written()
    // One answer takes two keys in the box; two answers make four in a later test.
    expect(await keys()).toHaveLength(2)
    await order('fail', { path: SHOPS, status })
    expect(await loaded(asks(app))).toEqual([undefined, true, undefined])
    expect(await keys()).toEqual([])
  }
  await loaded(asks(app))
  await written()
  // This second answer is not yet written when the session is cleared. Its late write must not
  // bring the copy back.
  await loaded(asks(app))
  await app.session.clearSession()
  await written()
  expect(await keys()).toEqual([])

  // Another user on the same phone must not see what the owner had read.
  await signIn({ app, ...rest }, MANAGER)
  rest.connectivity.become('none')
  expect(await loaded(asks(app))).toEqual([undefined, true, undefined])
})

test('what was read before the user’s own payment isn’t shown after it', async () => {
  const { app, order, clock, connectivity, asks, loaded, written, keys, open } = await phone()
  const [vendors, ledger] = ['/api/finance/vendors', '/api/finance/vendors/x/transactions']
  await loaded(asks(app))
  await loaded(asks(app, vendors))
  await written()
  expect(await keys()).toHaveLength(4)
  // Only the GET is held back, so the payment overtakes a read that began before it. That late
  // answer must not be kept as a copy either.
  await order('delay', { path: vendors, method: 'GET', ms: 500 })
  const reading = asks(app, vendors).load()
  await app.get(ApiClient).post(ledger, { body: {} })
  await clock.move(500)
  await reading
  await written()
  connectivity.become('none')
  expect(await loaded(asks(open(), vendors))).toEqual([undefined, true, undefined])
  // A write that never left the phone has changed nothing, so the copies stay.
  await app.get(ApiClient).post(SHOPS, { body: {} })
  // The shops' copy has outlived the payment too: a change drops only the copies it touches.
  expect((await loaded(asks(open())))[0]).toBe(7)
})

test.each([
  ['/api/sales/daily-sales', '/api/sales/daily-records/x/approve'],
  ['/api/sales/daily-sales', '/api/sales/smart-sale/sale-only-manifests/x/2026-01-14/y/execute'],
  ['/api/inventory/stock', '/api/inventory/stocks/adjust'],
  ['/api/finance/expenses', '/api/sales/smart-sale/correction-day-source-replies/x/consume-cash-expense/y'],
  ['/api/finance/cash/holding', '/api/sales/smart-sale/sale-only-manifests/x/2026-01-14/y/settle-payment'],
])('%s is no longer shown as it was before his own change at %s', async (path, change) => {
  const { app, connectivity, asks, loaded, written, open } = await phone()
  const shops = asks(app)
  await loaded(shops)
  // The query is part of the question, so the offline read below must repeat the same shop to ask
  // for the same copy.
  const query = { shop_id: (shops.value as { id: string }[])[0]!.id }
  await loaded(asks(app, path, query))
  await written()
  await app.get(ApiClient).post(change, { body: {} })
  // The change may lie under quite another path, as with expenses changed by a call under
  // `/api/sales`, so comparing the beginnings of paths wouldn't be enough.
  connectivity.become('none')
  expect(await loaded(asks(open(), path, query))).toEqual([undefined, true, undefined])
  expect((await loaded(asks(open())))[0]).toBe(7)
})

test('the oldest answers make room, and a full phone loses only the copies', async () => {
  const { app, platform, clock, written, keys } = await phone()
  const kept = app.get(KeptAnswers)
  for (const name of ['a', 'b', 'c']) {
    kept.keep(new Map([[name, { text: name.repeat(3_000_000), changes: 0 }]]))
    await written()
    await clock.move(1)
  }
  // Three texts of 3,000,000 characters are too many together, while two fit, so 'a' has to go.
  expect(await Promise.all(['a', 'b', 'c'].map(async (name) => (await kept.read(name))?.text[0]))).toEqual([
    undefined,
    'b',
    'c',
  ])
  const box = platform.boxes.open(BOX)
  // This works because `open` hands out the same box object that `KeptAnswers` writes to. The
  // failed write must empty the box and not throw.
  box.putAll = async () => Promise.reject(new DOMException('', 'QuotaExceededError'))
  kept.keep(new Map([['d', { text: '', changes: 0 }]]))
  await written()
  expect(await keys()).toEqual([])
})
