/*
 * Drives the in-memory server from outside, through `testPhone` calls and raw `world.fetch`, then
 * looks into the parts that `world.get` returns to see what was really booked. Faults and delays
 * are ordered by POST calls under /standin/, so an order has to come before the call it should
 * meet. Tests build their own worlds, so no rule or entry passes from one to the next. The delay
 * tests move a `testClock` by hand, and the socket test uses `LiveSockets` without a World.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { Expenses } from './expenses/Expenses.ts'
import { LiveSockets } from './LiveSockets.ts'
import { Shops } from './shops/Shops.ts'
import { testPhone } from './testPhone.ts'
import { LineLost, World } from './World.ts'

const CHECK = 'GET /api/app/version-check'

test('the demo world is the same at every start, and after a reset', async () => {
  const [one, other] = [new World(), new World()]
  const names = (world: World) => world.get(Shops).all.map((shop) => [shop.id, shop.name])
  expect(names(one)).toHaveLength(8)
  expect(names(one)).toEqual(names(other))
  // This changes the very list that the server holds. The reset drops all parts, and `names` asks
  // `world.get` anew, so it meets a freshly made `Shops`.
  one.get(Shops).all.pop()
  await testPhone(one).call('POST /standin/reset')
  expect(names(one)).toEqual(names(other))
})

test('ordered failures meet as many calls as ordered, and leave the switches alone', async () => {
  const phone = testPhone(new World())
  // Every address begins with "/", yet `take` passes over calls under /standin/ for such a rule.
  // So the next order is answered with 200 and uses up neither of the two failures.
  await phone.call('POST /standin/fail', { path: '/', times: 2, status: 503 })
  expect((await phone.call('POST /standin/fail', { path: '/api', method: 'post' })).status).toBe(200)
  // The rule for 'post' is stored as POST and does not meet these GET calls. The first rule goes
  // from 2 to 1 to 0, and the third call gets through.
  const statuses = [await phone.call(CHECK), await phone.call(CHECK), await phone.call(CHECK)].map((a) => a.status)
  expect(statuses).toEqual([503, 503, 200])
  expect((await phone.call('POST /standin/fail', { times: 1 })).status).toBe(400)
})

test('a cut line loses the answer, not the work', async () => {
  const world = new World()
  const phone = testPhone(world)
  const firebase_id_token = await phone.prove('9812345678')
  const { registration_token } = (await phone.call('POST /api/auth/verify-firebase-token', { firebase_id_token })).json
    .data
  // The path is only a beginning, so it also meets /api/auth/register-with-firebase. With `cut`
  // the handler runs first and `LineLost` is thrown after it, which is why the tenant exists
  // below.
  await phone.call('POST /standin/fail', { path: '/api/auth/register', cut: true })
  const account = { registration_token, business_name: 'Asha Wines', owner_name: 'Asha' }
  await expect(phone.call('POST /api/auth/register-with-firebase', account)).rejects.toThrow(LineLost)
  const { tenants } = (await phone.call('GET /standin/world')).json
  expect(tenants.filter((tenant: { name: string }) => tenant.name === 'Asha Wines')).toHaveLength(1)
  expect((await phone.call('POST /api/auth/register-with-firebase', account)).status).toBe(409)
})

test('a write that a browser sends once more is booked once; one that was refused is tried anew', async () => {
  const world = new World()
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const expenses = world.get(Expenses)
  const before = expenses.all.length
  const expense = { shop_id: world.get(Shops).all[0]!.id, category_id: expenses.categories[0]!.id, amount: 250 }
  const send = (fields: object) => phone.call('POST /api/finance/expenses', { ...expense, ...fields })
  // A refused write must not use up its id: 'a' is sent again below and has to be booked.
  expect((await send({ client_request_id: 'a', amount: 0 })).status).toBe(400)
  const answers = await Promise.all([send({ client_request_id: 'a' }), send({ client_request_id: 'a' })])
  expect([answers[0]!.json, expenses.all.length - before]).toEqual([answers[1]!.json, 1])
  await send({ client_request_id: 'b' })
  expect(expenses.all.length - before).toBe(2)
  expect((await send({ client_request_id: '' })).json.error).toContain('sent without a client_request_id')
})

test('a delayed answer comes late, unless the caller gives up', async () => {
  const clock = testClock()
  const world = new World({ clock })
  const phone = testPhone(world)
  await phone.call('POST /standin/delay', { path: '/api/app', ms: 25_000, times: 2 })
  const late = phone.call(CHECK)
  const stop = new AbortController()
  const given = world.fetch(new Request('http://localhost/api/app/version-check', { signal: stop.signal }))
  stop.abort(new Error('enough'))
  await expect(given).rejects.toThrow('enough')
  // One millisecond before the 25,000 are over, the clock has to win this race; an answer that
  // came too early would be the result instead of undefined.
  expect(await Promise.race([late, clock.move(24_999)])).toBeUndefined()
  await clock.move(1)
  expect((await late).status).toBe(200)
})

test('a request that is held back does its work once, though nobody waits any more', async () => {
  const clock = testClock()
  const world = new World({ clock })
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  await phone.call('POST /standin/delay', { path: '/api/finance/expenses', before: true, ms: 30_000 })
  const stop = new AbortController()
  const [shop, category] = [world.get(Shops).all[0]!, world.get(Expenses).categories[0]!]
  const late = world.fetch(
    new Request('http://localhost/api/finance/expenses', {
      method: 'POST',
      headers: { Authorization: `Bearer ${phone.token}` },
      body: JSON.stringify({ shop_id: shop.id, category_id: category.id, amount: 250 }),
      signal: stop.signal,
    }),
  )
  // When `fetch` returns, the body is already being read for the late copy. The abort rejects only
  // the caller's promise, and the work goes on.
  stop.abort(new Error('enough'))
  await expect(late).rejects.toThrow('enough')
  const booked = () => world.get(Expenses).all.filter(({ amount }) => amount === 250).length
  expect(booked()).toBe(0)
  await clock.move(30_000)
  await expect.poll(booked).toBe(1)
})

test('sockets speak in order, may be refused, and are cut together', async () => {
  const live = new LiveSockets()
  live.accept('/talk', (socket) => {
    if (socket.url.search !== '?me') throw new Error('Who are you?')
    socket.send({ hello: 1 })
    socket.onText((text) => socket.send(text.toUpperCase()))
  })
  const heard: string[] = []
  const open = (address: string) =>
    new Promise<ReturnType<LiveSockets['connect']>>((ready) => {
      const hear = (what: string) => {
        heard.push(what)
        // The first event settles the promise, and later calls change nothing. `channel` is set by
        // then, since `connect` tells the phone nothing within its own call.
        ready(channel)
      }
      const phone = { onOpen: () => hear('open'), onMessage: hear, onClose: () => hear('close') }
      const channel = live.connect(new URL(address, 'ws://localhost'), phone, Promise.resolve())
    })
  await open('/talk')
  expect(heard.splice(0)).toEqual(['close'])
  const channel = await open('/talk?me')
  channel.send('one')
  channel.send('two')
  await expect.poll(() => heard).toEqual(['open', '{"hello":1}', 'ONE', 'TWO'])
  // Cutting takes the line out of the open set at once. The `close` after it finds the line ended
  // and the `send` returns false, so 'close' is heard once and 'three' not at all.
  live.closeAll()
  channel.close()
  channel.send('three')
  await expect.poll(() => heard.slice(4)).toEqual(['close'])
})
