/*
 * Runs the SalesmanDayState in a test app with a clock that can be moved and a list of the
 * requests sent, and then checks the plain functions behind the figures and words. The first tests
 * go by what the state leaves in the dashboard and in the shared filter, since the other pages see
 * only those. Filters change at once, but requests need settle() before they can be counted.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { DateFilterProvider } from '#core/preferences/DateFilterProvider.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { SalesmanDayState } from './SalesmanDayState.ts'
import { coveragePills, dayAmount, greetingForHour, reconciliation, relativeDay } from './salesmanFigures.ts'

/**
 * Signs in before the state is made. The state is not following yet: each test calls follow()
 * itself, so it can set up the filters first.
 */
async function start() {
  const phone = testApp()
  await signIn(phone, '9000000006')
  const { app, clock } = phone
  const state = new SalesmanDayState(app)
  const today = phoneToday(clock.now())
  return { ...phone, state, today, dashboard: app.get(DashboardProvider), shared: app.get(DateFilterProvider) }
}

test('a day of a range leads the figures and the day that entries open with', async () => {
  const { state, today, dashboard, shared, sent } = await start()
  state.follow()
  state.choose('Last 7 Days')
  // The whole range is loaded, yet the header names one day: yesterday, as no day is picked.
  expect([state.preset, state.day, dashboard.filter]).toEqual(['Last 7 Days', addDays(today, -1), 'last_7_days'])
  state.pick(addDays(today, -3))
  expect([dashboard.filter, dashboard.customStartDate, shared.selectedDate, shared.rangeLabel]).toEqual([
    'custom',
    addDays(today, -3),
    addDays(today, -3),
    'Last 7 Days',
  ])
  // Lets the loads so far finish, so that only those of the next steps are counted.
  await settle()
  const before = sent.length
  // Only then does the dashboard have that day's closing.
  state.next?.()
  // From three days back to two, then to yesterday. The first is a custom range of one day, the
  // second the named filter, and each loads one summary.
  state.next?.()
  expect(dashboard.filter).toBe('yesterday')
  await settle()
  expect(sent.slice(before).filter((call) => call.endsWith('/summary'))).toHaveLength(2)
  state.next?.()
  expect([dashboard.filter, state.next]).toEqual(['today', undefined])
  // More taps than there are days: 90 lead from today to the furthest day, and for the other five
  // there is no arrow left.
  for (let days = 0; days < 95; days++) state.previous?.()
  expect([state.day, state.previous]).toEqual([addDays(today, -90), undefined])
  state.pick(undefined)
  expect([dashboard.filter, shared.stripDate]).toEqual(['last_7_days', undefined])
})

// The phone says the 17th and the server the 14th. All three places that date an entry have to
// follow the server.
test('what is entered belongs to the server’s day, however wrong the phone’s clock is', async () => {
  const phone = testApp({ clock: testClock(new Date('2026-01-17T06:30:00Z')) })
  await signIn(phone, '9000000006')
  const { app } = phone
  await app.get(ShopSelectionProvider).ensureLoaded()
  const sale = new DailySalesProvider(app, { shopId: 'any' })
  const days = [app.get(DateFilterProvider).selectedDate, app.get(DashboardProvider).selectedDate(), sale.recordDate]
  expect(days).toEqual(['2026-01-14', '2026-01-14', '2026-01-14'])
  // Also before the next start's first answer.
  expect(new App(phone.platform).get(DateFilterProvider).selectedDate).toBe('2026-01-14')
})

test('another page moves him into a range and out of it, but not from one day to another', async () => {
  const { state, today, dashboard, shared } = await start()
  // A filter that no pill names. With no range shared, follow() must replace it, or the header
  // would name another day than the figures are of.
  dashboard.setDateFilter('this_month')
  state.follow()
  expect([dashboard.filter, state.preset]).toEqual(['yesterday', 'Yesterday'])
  // One single day in place of another: the dashboard stays on yesterday.
  shared.setFilter({ label: 'Today', date: today })
  expect(dashboard.filter).toBe('yesterday')
  const day = addDays(today, -20)
  shared.setFilter({ label: 'Last 7 Days', rangeLabel: 'Last 7 Days', date: day, stripDate: day })
  expect([state.range, state.day, dashboard.customStartDate]).toEqual(['Last 7 Days', day, day])
  // Leaving a range is different: here the label decides, and "Today" is loaded.
  shared.setFilter({ label: 'Today', date: today })
  expect([state.range, dashboard.filter]).toEqual([undefined, 'today'])
})

test('overnight on an open page, "today" and a picked day load what the header names', async () => {
  const { app, state, today, dashboard, clock, sent } = await start()
  await app.get(ShopSelectionProvider).loadShops()
  const summaries = () => sent.filter((call) => call.endsWith('/summary')).length
  state.follow()
  state.choose('Today')
  await settle()
  const { closing, summary } = dashboard
  // One day in milliseconds, which takes the open page past midnight.
  await clock.move(86_400_000)
  const before = summaries()
  state.follow()
  // The filter still says "today", but that is another day now. The old summary has to be gone at
  // once, before the new one arrives.
  expect([state.day, dashboard.summary]).toEqual([addDays(today, 1), undefined])
  await settle()
  expect([summaries() - before, summary === undefined]).toEqual([1, false])
  // A sheet that was opened before midnight.
  expect(await dashboard.setDayClosingExpenses({ Tea: 20 }, 20, closing)).toBe('saved')
  // The 20 went to the closing held from before midnight, and the new day's expenses stay
  // untouched.
  expect([closing?.shown.expenseTotal, dashboard.expenseTotal]).toEqual([20, undefined])

  state.choose('Last 7 Days')
  // "today" is the day on which the test began. The clock has moved on by one, so picking it loads
  // "yesterday".
  state.pick(today)
  expect(dashboard.filter).toBe('yesterday')
  await settle()
  await clock.move(86_400_000)
  state.follow()
  // Another night later the same day is two days back. No named filter fits it any more, so it
  // becomes a custom range of one day.
  expect([state.day, dashboard.filter, dashboard.customStartDate]).toEqual([today, 'custom', today])
})

// Paise are cut off and not rounded: 1000.9 stays 1,000. Above the thousands the digits are
// grouped in twos.
test.each([
  [999.4, '999'],
  [1000.9, '1,000'],
  [2_345_678.9, '23,45,678'],
])('%d rupees are %s', (rupees, text) => expect(dayAmount(rupees)).toBe(text))

test('what was entered counts before what was added up, and no drawer holds less than nothing', () => {
  const sold = { totalRevenue: 10_000, upiAmount: 4000, expenseAmount: 7000 }
  // 10,000 less 4000 and 7000 would be -1000, and is held at 0.
  expect(reconciliation(sold, { expenseTotal: undefined, upiTotal: undefined }).cash).toBe(0)
  // An entered 0 is an entry and must not fall back to the 7000 of the summary. That leaves 10,000
  // less 1000.
  expect(reconciliation(sold, { expenseTotal: 0, upiTotal: 1000 })).toEqual({ expenses: 0, upi: 1000, cash: 9000 })
})

test('a pill for each size, or a blank one for each product', () => {
  const shown = (sizes: string[], covered: string[], all: number, sold: number) =>
    coveragePills({
      stockedSizeBuckets: sizes,
      coveredSizeBuckets: covered,
      totalStockedProducts: all,
      uniqueProductsSold: sold,
    }).map(({ label, isCovered }) => label + (isCovered ? '+' : '-'))
  expect(shown(['180ml', '375ml', '750ml'], ['750ml'], 9, 1)).toEqual(['180ml-', '375ml-', '750ml+'])
  // Without sizes there is one unnamed pill for each of the four products, and the covered ones
  // come first.
  expect(shown([], [], 4, 1)).toEqual(['+', '-', '-', '-'])
  // However large the stock, no more than 100 pills are drawn.
  expect(shown([], [], 4000, 2000)).toHaveLength(100)
})

test('words of the day', () => {
  // The hours are chosen at the edges: 4 is still night and 5 is morning, and night begins again
  // by 21.
  expect([4, 5, 12, 17, 21].map(greetingForHour)).toEqual([
    'Good Night',
    'Good Morning',
    'Good Afternoon',
    'Good Evening',
    'Good Night',
  ])
  expect([0, 1, 5, -1, -3].map(relativeDay)).toEqual(['Today', 'Yesterday', '5 days ago', 'Tomorrow', 'In 3 days'])
})
