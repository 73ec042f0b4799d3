/*
 * Checks the list of past sales, its month calendar and the entry of codes for taking a sale back,
 * all against a test app with its own server world and clock. Most tests begin with signedIn, add
 * sheets to the world's sales and then drive a state object as a screen would. Failures and delays
 * are ordered by request path, and the order has to stand before the call that sends the request.
 * Where a test calls start(), it keeps the returned function and calls it at the end.
 */
import { expect, test, vi } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { requestRevertOtp } from '#data/sales/sale-entry/revertCode.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { CalendarState } from './CalendarState.ts'
import { HistoryState } from './HistoryState.ts'
import { CodeEntry, sentTo } from './revert/CodeEntry.ts'

const SALES = '/api/sales/daily-sales'

/**
 * Takes the first two shops of the world as main and station; the cast relies on there being at
 * least two. The day comes from the world's clock, so that added sheets and the code under test
 * agree on what today is.
 */
async function signedIn(phone = '9000000003') {
  const made = testApp()
  await signIn(made, phone)
  const [main, station] = made.world.get(Shops).all.map(({ id }) => id) as [string, string]
  const today = businessToday(made.world.clock.now())
  const sales = made.world.get(DailySales)
  return { ...made, main, station, today, sales }
}

// The hundred sheets of the main shop fill what is loaded, so the station's own sheet is not among
// them. An empty list after showShop would claim that the station has nothing, hence undefined
// until an answer comes, and still undefined with hasFailed set when the request fails.
test('a shop whose sheet waits below a hundred newer ones never looks done', async () => {
  const { app, main, station, today, sales, order } = await signedIn()
  for (let at = 0; at < 100; at++) {
    sales.add({ shopId: main, day: today, amount: 500, createdAt: `${today}T06:00:00.000Z` })
  }
  const state = new HistoryState(app)
  await state.load()
  expect(state.value).toHaveLength(100)
  await order('fail', { path: `${SALES}?shop_id`, status: 500 })
  state.showShop(station)
  expect(state.value).toBeUndefined()
  await settle()
  expect([state.value, state.hasFailed]).toEqual([undefined, true])
  await state.load()
  expect(state.value?.map(({ shopId }) => shopId)).toEqual([station])
  // What is known is there at once.
  state.showShop('')
  expect(state.value).toHaveLength(1)
  await vi.waitFor(() => expect(state.value).toHaveLength(100))
})

// With the requests under /api/sales failing, the count has to be undefined. A 0 would tell the
// user that no sale waits.
test('what couldn’t be counted is not nothing', async () => {
  const { app, order } = await signedIn()
  const state = new HistoryState(app)
  await order('fail', { path: '/api/sales', times: 99, status: 500 })
  await state.load()
  expect(state.pendingCount).toBeUndefined()
})

// With the summary failing, the count can still be had while the list shows waiting sales. Once
// the list holds approved ones it says nothing about waiting ones, so the count must turn
// undefined and not 0.
test('a list of approved sales doesn’t say that none waits', async () => {
  const { app, order } = await signedIn()
  const state = new HistoryState(app)
  await order('fail', { path: '/api/sales/dashboard/summary', times: 99, status: 500 })
  await state.load()
  expect(state.pendingCount).toBeGreaterThan(0)
  state.showStatus('approved')
  await settle()
  expect(state.value).not.toHaveLength(0)
  expect(state.pendingCount).toBeUndefined()
})

test('three weeks back is found, and a late answer stands under no other filter', async () => {
  const { app, today, order, clock } = await signedIn()
  const state = new HistoryState(app)
  const end = state.start()
  // The approved answer is held back for 1000 ms while the filter moves on to rejected. Moving the
  // clock by 2000 lets it arrive late, and the list must still hold rejected sheets alone.
  await order('delay', { path: `${SALES}?status=approved`, ms: 1000 })
  state.showStatus('approved')
  state.showStatus('rejected')
  await settle()
  await clock.move(2000)
  expect(new Set(state.value?.map(({ status }) => status))).toEqual(new Set(['rejected']))
  state.showStatus('approved')
  // From 22 to 20 days back is three days with both ends counted, and three approved sheets are
  // expected there.
  state.showDays({ from: addDays(today, -22), to: addDays(today, -20) })
  await settle()
  expect(state.value).toHaveLength(3)
  end()
})

test('the list goes on near its end, downwards, and not right after it was loaded', async () => {
  const { app, sent, clock } = await signedIn()
  const state = new HistoryState(app)
  state.showStatus('')
  await settle()
  const pages = () => sent.filter((call) => call === `GET ${SALES}`).length
  const before = pages()
  // The first call comes right after loading and is ignored. After 300 ms, 850 and 700 are moves
  // upwards, and 790 goes down but is not yet near enough to the end of 1000. So no page is asked
  // for.
  state.scrolledTo(900, 1000)
  await clock.move(300)
  state.scrolledTo(850, 1000)
  state.scrolledTo(700, 1000)
  state.scrolledTo(790, 1000)
  expect(pages()).toBe(before)
  // 800 of 1000, reached downwards, is near enough. The loadMore straight after it must not fetch
  // a second page, so the count grows by exactly one.
  state.scrolledTo(800, 1000)
  void state.loadMore()
  await settle()
  expect(pages()).toBe(before + 1)
  expect(state.value).toHaveLength(40)
})

// The 120 sheets of 10 make 1200 and need more than one page. When page 2 fails, the month must
// stay undefined, as a sum of page 1 alone would look complete. The ordered path names January
// 2026, so the test clock has to stand in that month.
test('a month is there with every page or not at all, and under its own name', async () => {
  const { app, main, station, today, sales, order } = await signedIn()
  for (let at = 0; at < 120; at++) sales.add({ shopId: main, day: today, amount: 10, status: 'approved' })
  const calendar = new CalendarState(app, main)
  await order('fail', { path: `${SALES}?start_date=2026-01-01&end_date=2026-01-31&page=2`, status: 500 })
  await calendar.load()
  expect([calendar.value, calendar.hasFailed]).toEqual([undefined, true])
  const end = calendar.start()
  app.get(SalesTaazgi).raise()
  await vi.waitFor(() => expect(calendar.value).toBeDefined())
  expect(calendar.days.get(today)).toMatchObject({ total: 1200, approved: { count: 120 } })
  // January goes to December, November and back to December without waiting, so answers for months
  // already left must not end up under the final one.
  for (const months of [-1, -1, 1]) calendar.move(months)
  expect(calendar.value).toBeUndefined()
  await vi.waitFor(() => expect(calendar.value).toBeDefined())
  expect(calendar.month).toBe('2025-12-01')
  expect([...calendar.days.keys()].every((day) => day.startsWith('2025-12'))).toBe(true)
  calendar.chooseShop(station)
  expect([calendar.sum.total, calendar.shops.size]).toEqual([0, 2])
  end()
})

test('codes hold by the clock, and new ones can be asked for every 30 seconds', async () => {
  const made = testApp()
  const expiresAt = new Date(made.clock.now().getTime() + 600_000)
  const first = new CodeEntry(made.app, { message: '', expiresAt }, undefined)
  const end = first.start()
  await made.clock.move(1000)
  expect(first.secondsLeft).toBe(599)
  // What resend returns is handed to the next entry, which then counts 30 seconds down and answers
  // undefined when asked again too early.
  const resendFrom = first.resend()
  const next = new CodeEntry(made.app, { message: '', expiresAt }, resendFrom)
  expect([next.resendIn, next.resend()]).toEqual([30, undefined])
  // A hidden page's timers sleep.
  made.clock.set(expiresAt)
  first.look()
  expect(first.isExpired).toBe(true)
  expect(next.resend()).toBeDefined()
  end()
  // Nor may a phone that is an hour fast take new codes for old ones.
  const clock = testClock(new Date(expiresAt.getTime() + 3_600_000))
  const fast = testApp({ clock })
  await signIn(fast, '9000000002')
  const approved = fast.world.get(DailySales).all.find(({ status }) => status === 'approved')!
  const { data: codes } = await requestRevertOtp(fast.app, approved.id)
  expect(new CodeEntry(fast.app, codes!, undefined).isExpired).toBe(false)
  // Email and phone are found in either order and with their masking kept. The full stop ending
  // the sentence is not taken into the address, and a message with neither gives two empty
  // strings.
  expect(sentTo('Sent to s***@example.com and ******0002')).toEqual({ email: 's***@example.com', phone: '******0002' })
  const odd = { email: 'a.patil***@gmail.co.in', phone: '+91******0002' }
  expect(sentTo(`Sent to ${odd.phone} and ${odd.email}.`)).toEqual(odd)
  expect(sentTo('Sent')).toEqual({ email: '', phone: '' })
})

// If today's 24 sheets are all among the 40 loaded, at most 16 of yesterday's 24 can be there too.
// A sum for yesterday would be too low until loadMore brings the rest.
test('a day has a sum only when all its sheets are there, and the first one has them', async () => {
  const { app, main, today, sales } = await signedIn()
  const yesterday = addDays(today, -1)
  for (const [day, count] of [
    [yesterday, 24],
    [today, 24],
  ] as const) {
    for (let at = 0; at < count; at++) sales.add({ shopId: main, day, amount: 500, createdAt: `${day}T06:00:00.000Z` })
  }
  const state = new HistoryState(app)
  state.showStatus('')
  await vi.waitFor(() => expect(state.value).toHaveLength(40))
  expect([state.isWhole(today), state.isWhole(yesterday)]).toEqual([true, false])
  await state.loadMore()
  expect(state.isWhole(yesterday)).toBe(true)
})
