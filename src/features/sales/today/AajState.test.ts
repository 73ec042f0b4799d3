/*
 * Runs AajState for seven shops against the test backend, and checks when it asks the server, what
 * its rows hold and which of them may enter a total. The helper signs in and starts the state but
 * loads nothing, so each test decides on its first load. Two probes serve all tests: the sum of
 * each row, and the number of sales calls sent so far.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { rejectSheet } from '#backend/sales/decideSheet.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import type { Platform } from '#platform/Platform.ts'
import { AajState } from './AajState.ts'

const SALES = '/api/sales/daily-sales'

async function shown(given: Partial<Platform> = {}) {
  const lifecycle = testLifecycle()
  const phone = testApp({ lifecycle, ...given })
  await signIn(phone, '9000000001')
  const ids = phone.world
    .get(Shops)
    .all.slice(0, 7)
    .map(({ id }) => id)
  const state = new AajState(phone.app, ids)
  const end = state.start()
  // A row without an answer gives undefined, which keeps it apart from a shop that has sold for 0.
  const sums = () => ids.map((id) => state.rowOf(id)?.value).map((row) => row && row.approved + row.pending)
  const asked = () => phone.sent.filter((call) => call.includes(SALES)).length
  return { ...phone, lifecycle, ids, state, end, sums, asked }
}

test('a total waits for every shop, and a shop that can’t be had keeps its old figures', async () => {
  const { state, order, ids, sums } = await shown()
  await state.load()
  expect([state.good.length, state.missing]).toEqual([7, 0])
  expect(sums()).toEqual([39_370, 39_370, 0, 0, 0, 0, 0])

  // Shop 1 gets 1000 more, 39,370 + 1000 = 40,370, while the call for shop 0 fails: its 39,370
  // stays in the row, but the row leaves good and counts as missing.
  await order('sheet', { shop_id: ids[1], date: '2026-01-14', amount: 1000 })
  await order('fail', { path: `${SALES}?shop_id=${ids[0]}`, status: 500 })
  await state.load()
  expect([state.good.length, state.missing]).toEqual([6, 1])
  expect(sums().slice(0, 2)).toEqual([39_370, 40_370])
  const again = state.load()
  // What is being loaded again isn't good before it has come.
  expect(state.good).toHaveLength(6)
  await again
  expect([state.good.length, state.missing]).toEqual([7, 0])
})

test('at midnight the new day begins, without a figure of the old one', async () => {
  const { state, order, ids, clock, sums, end } = await shown()
  await order('sheet', { shop_id: ids[0], date: '2026-01-15', amount: 700 })
  await state.show({ kind: 'aaj' })
  expect(sums()[0]).toBe(700)

  const midnight = new Date('2026-01-16T00:00+05:30')
  // One slow answer for each shop opens a gap in which the new day has begun and none of its
  // figures are there.
  await order('delay', { path: SALES, times: 7, ms: 5000 })
  // One millisecond before midnight the 700 of the old day must still stand.
  await clock.move(midnight.getTime() - clock.now().getTime() - 1)
  expect([state.isOfNow(), sums()[0]]).toEqual([true, 700])
  await clock.move(1000)
  // Just after midnight the rows are new and empty: undefined, not 700 and not yet 0.
  expect([state.isOfNow(), sums()[0], state.good]).toEqual([true, undefined, []])
  await clock.move(30_000)
  expect([sums()[0], state.good.length]).toEqual([0, 7])
  end()
})

test.each([
  ['ahead', '2026-01-16'],
  ['behind', '2026-01-14'],
])('on a phone a day %s the first answer brings the figures of the server’s own yesterday', async (_, day) => {
  const { state, sums, end, asked } = await shown({ clock: testClock(new Date(`${day}T06:30:00Z`)) })
  await state.load()
  // Polled, because the right figures may come after the awaited load has ended.
  await expect.poll(sums).toEqual([39_370, 39_370, 0, 0, 0, 0, 0])
  expect([state.isOfNow(), state.good.length]).toEqual([true, 7])
  const before = asked()
  await state.load()
  // Seven calls for seven shops: with the day put right, one load is enough.
  expect(asked()).toBe(before + 7)
  end()
})

test('whatever wants newer figures leads to one load, and only the newest goes on asking', async () => {
  const { state, app, lifecycle, asked, order, clock, end } = await shown()
  await order('delay', { path: SALES, times: 4, ms: 1000, before: true })
  const first = state.load()
  await clock.move(10)
  // Only four of the seven shops ask at once; the other three wait for their turn.
  expect(asked()).toBe(4)
  const second = state.show({ kind: 'saatDin' })
  await clock.move(5000)
  await Promise.all([first, second])
  // Four calls of the first load and seven of the second make 11. The three shops still waiting in
  // the first load never ask, since a newer one has begun.
  expect([asked(), state.good.length]).toEqual([11, 7])

  // The range is the same as before, so nothing is loaded.
  await state.show({ kind: 'saatDin' })
  expect(asked()).toBe(11)
  app.get(SalesTaazgi).raise()
  await clock.move(100)
  lifecycle.become('hidden')
  lifecycle.become('front')
  await clock.move(100)
  // The raised revision and the return to the front bring seven calls each: 11 + 14 = 25. Those
  // two loads and the two before make 4.
  expect([asked(), state.loadNumber]).toEqual([25, 4])

  const another = new AajState(app, ['x'])
  expect(another.range).toEqual({ kind: 'saatDin' })
  await app.session.clearSession()
  // The chosen range outlives a single AajState, but not the session.
  expect([state.good, new AajState(app, ['x']).range]).toEqual([[], { kind: 'kal' }])
  end()
})

test('a colleague’s decision shows in its shop’s row as soon as its group has told of it', async () => {
  const { state, app, world, ids, sums, asked, end } = await shown()
  const chats = app.get(ChatGroupsController)
  // The groups are read once before the decision, so that the refresh after it has something new
  // to tell.
  await Promise.all([state.load(), chats.refresh({ force: true })])
  await settle()
  const before = asked()
  expect(sums().slice(0, 2)).toEqual([39_370, 39_370])
  const { all } = world.get(DailySales)
  const waiting = all.find(({ shopId, day }) => shopId === ids[0] && day === '2026-01-14')!
  rejectSheet(world, waiting, world.get(People).known('9000000003'), 'Count again')
  await chats.refresh({ force: true })
  // The rejected sheet was all that shop 0 had in this period, so its row falls from 39,370 to 0.
  await expect.poll(sums).toEqual([0, 39_370, 0, 0, 0, 0, 0])
  // The other shops have heard nothing.
  expect(asked() - before).toBe(1)
  end()
})
