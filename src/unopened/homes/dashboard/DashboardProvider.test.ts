/*
 * Drives DashboardProvider in a test app with a simulated backend, and checks both what the
 * provider shows and what the day's closing record holds afterwards. start gives each test an app
 * of its own with a user signed in; `order` delays or fails chosen calls, and `connectivity.kind`
 * takes the network away. A colleague's entries are made through DayClosingService, past the
 * provider. Many steps are about timing, so where a promise is left unawaited or `settle` is
 * called is part of the case.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import type { ConnectionKind } from '#platform/connectivity/Connectivity.ts'
import { DayClosingService } from '#unopened/sales/day-close/DayClosingService.ts'
import { DashboardProvider } from './DashboardProvider.ts'

const CLOSING = '/api/sales/day-closing'
const SUMMARY = '/api/sales/dashboard/summary'

async function start() {
  // Tests change kind on this same object while the app runs, so it is returned as well as handed
  // to testApp. onChange never calls its listener: a change of network sets off nothing by itself.
  const connectivity = { kind: 'wifi' as ConnectionKind, onChange: () => () => {}, reachable: async () => true }
  const phone = testApp({ connectivity })
  await signIn(phone, '9000000003')
  // The cast promises two shops; with fewer, the compiler would not notice the undefined.
  const [main, station] = phone.world.get(Shops).all.map(({ id }) => id) as [string, string]
  const today = businessToday(phone.clock.now())
  const closings = phone.app.get(DayClosingService)
  // One day ago is the default because the provider begins with 'yesterday'.
  const recordOf = async (shopId: string, ago = 1) => (await closings.load(addDays(today, -ago), shopId)).data!
  return {
    ...phone,
    connectivity,
    dashboard: phone.app.get(DashboardProvider),
    closings,
    main,
    station,
    today,
    recordOf,
  }
}

test('the load that was started last counts, and a shop’s closing never reaches another one', async () => {
  const { dashboard, order, clock, closings, main, station, today, recordOf } = await start()
  const yesterday = addDays(today, -1)
  // The notes make 500 × 2 + 100 × 3 = 1300, not the 900 given as total. The 1300 expected below
  // shows that the notes decide.
  await closings.save({ shopId: main, date: yesterday, cashDenominations: { 500: 2, 100: 3 }, cashTotal: 900 })

  // As the manager's home begins: all shops and the chosen one at the same time.
  await order('delay', { path: SUMMARY, times: 1, ms: 3000 })
  // Not awaited, so that the load for one shop overtakes it; its own summary is held back for
  // three seconds.
  const all = dashboard.loadDashboard()
  await dashboard.loadForShop(main)
  await clock.move(3000)
  await all
  await settle()
  // The late answer for all shops must not replace the newer one.
  expect(dashboard.summary?.shopSummaries.map(({ shopId }) => shopId)).toEqual([main])
  expect([dashboard.cashTotal, dashboard.cashDenominations]).toEqual([1300, { 500: 2, 100: 3 }])

  // Now the closing asked for by the first load is slow, and arrives when the other shop is
  // already shown.
  await order('delay', { path: CLOSING, method: 'GET', times: 1, ms: 3000 })
  await dashboard.loadDashboard()
  await dashboard.loadForShop(station)
  await clock.move(3000)
  await settle()
  expect(dashboard.cashTotal).toBeUndefined()
  expect(await dashboard.setDayClosingExpenses({ Ice: 50 }, 50)).toBe('saved')
  expect(await recordOf(station)).toMatchObject({ expenses: { Ice: 50 }, expense_total: 50 })
  // Saving the expenses of one shop must not carry along the cash of the other.
  expect(await recordOf(station)).not.toHaveProperty('cash_total')
})

test('a closing is saved once, beside what a colleague has counted, and on its own day', async () => {
  const { dashboard, order, clock, closings, main, today, recordOf, sent } = await start()
  await dashboard.loadForShop(main)
  await settle()
  await closings.save({ shopId: main, date: addDays(today, -1), cashDenominations: { 500: 4 }, cashTotal: 2000 })
  // A day passes, so 'yesterday' now means another date. The entry must still go to the day that
  // was loaded: `today` was fixed in start, so recordOf(main) reads that day, and recordOf(main,
  // 0) reads the new yesterday, which has to stay empty.
  await clock.move(86_400_000)
  await order('fail', { path: CLOSING, method: 'POST', cut: true })
  const before = sent.length
  expect(await dashboard.setDayClosingUpi({ GPay: 250.1, Paytm: 0.2 }, 250.1 + 0.2)).toBe('saved')
  // The POST fails for the phone, yet it must not be sent a second time.
  expect(sent.slice(before).filter((call) => call === `POST ${CLOSING}`)).toHaveLength(1)
  expect(await recordOf(main)).toMatchObject({ cash_total: 2000, upi_total: 250.3, upi_breakdown: { GPay: 250.1 } })
  expect(await recordOf(main, 0)).toEqual({})
})

test('an amount that comes as a text holds up no later entry, and the closing of a range is that of today', async () => {
  const { dashboard, order, main, today } = await start()
  await dashboard.loadForShop(main)
  await settle()
  const body = { data: { expenses: { Ice: '50' }, expense_total: '50' } }
  // Status 200 with a body makes this a prepared answer and not an error; its amounts are texts.
  await order('fail', { path: CLOSING, method: 'GET', status: 200, times: 1, body })
  expect(await dashboard.setDayClosingUpi({ GPay: 20 }, 20)).toBe('saved')

  dashboard.setCustomDateRange(addDays(today, -14), today)
  // For a range of several days the closing belongs to its last day.
  expect([dashboard.isOneDay, dashboard.selectedDate()]).toEqual([false, today])
})

test('notes counted anew while the first count is on its way are saved too, though both make the same sum', async () => {
  const { dashboard, order, main, recordOf } = await start()
  await dashboard.loadForShop(main)
  await settle()
  await order('fail', { path: CLOSING, method: 'POST', cut: true, times: 2 })
  // Both start before either is answered. 500 × 2 and 100 × 10 are both 1000, so comparing the
  // totals alone would take the second count for one already saved.
  const counts = [dashboard.setDayClosingCash({ 500: 2 }, 1000), dashboard.setDayClosingCash({ 100: 10 }, 1000)]
  expect(await Promise.all(counts)).toEqual(['saved', 'saved'])
  // Saving only an expense afterwards must leave the newer notes in place.
  expect(await dashboard.saveDayClosing({ expenseTotal: 40 })).toBe('saved')
  expect(await recordOf(main)).toMatchObject({
    cash_denominations: { 100: 10 },
    cash_total: 1000,
    expense_total: 40,
  })
})

test('without a network the typed notes stay, and go with the next try', async () => {
  const { dashboard, connectivity, main, recordOf } = await start()
  await dashboard.loadForShop(main)
  await settle()
  connectivity.kind = 'none'
  expect(await dashboard.setDayClosingCash({ 500: 3 }, 1500)).toBe('refused')
  await dashboard.loadDashboard()
  // The failed load empties the summary, but not what was typed and is still unsaved.
  expect([dashboard.summary, dashboard.cashTotal, dashboard.cashDenominations]).toEqual([undefined, 1500, { 500: 3 }])
  connectivity.kind = 'wifi'
  // Called without arguments, it sends what was refused before.
  expect(await dashboard.saveDayClosing()).toBe('saved')
  expect(await recordOf(main)).toMatchObject({ cash_total: 1500, cash_denominations: { 500: 3 } })
})

test('what others enter while an expense waits for a network stays beside it', async () => {
  const { dashboard, closings, connectivity, main, today, recordOf } = await start()
  const day = { shopId: main, date: addDays(today, -1) }
  await closings.save({ ...day, expenses: { Ice: 10, Tea: 5 }, expenseTotal: 15 })
  await dashboard.loadForShop(main)
  await settle()
  // Loads Ice 10 and Tea 5 first, so that there is a known state against which the user's changes
  // can be told.
  await dashboard.loadDayClosing()
  connectivity.kind = 'none'
  // Against that state Tea is changed and Ice is taken out, while a Transport of 0, where there
  // was none, is no change.
  expect(await dashboard.setDayClosingExpenses({ Tea: 50, Transport: 0 }, 50)).toBe('refused')
  connectivity.kind = 'wifi'
  await closings.save({ ...day, expenses: { Ice: 10, Tea: 5, Transport: 2000 }, expenseTotal: 2015 })
  expect(await dashboard.saveDayClosing()).toBe('saved')
  // So the colleague's Transport stays beside the new Tea: 50 + 2000 = 2050.
  expect(await recordOf(main)).toMatchObject({ expenses: { Tea: 50, Transport: 2000 }, expense_total: 2050 })
  expect((await recordOf(main)).expenses).not.toHaveProperty('Ice')
})

test('periods: custom dates alone don’t load twice, long ones have no closing, and nobody inherits them', async () => {
  const { app, dashboard, closings, main, today, sent } = await start()
  const calls = () => sent.filter((call) => call === `GET ${SUMMARY}`).length
  expect([dashboard.filter, dashboard.selectedDate()]).toEqual(['yesterday', addDays(today, -1)])
  await closings.save({
    shopId: main,
    date: today,
    upiBreakdown: { GPay: 0 },
    upiTotal: 70,
    expenses: {},
    expenseTotal: 30,
  })
  await dashboard.loadForShop(main)
  dashboard.setCustomDateRange(today, today)
  await settle()
  // The breakdown with a GPay of 0 outweighs the total of 70 and leaves no UPI amount, while the
  // empty list of expenses leaves its total of 30 standing.
  expect([dashboard.upiTotal, dashboard.expenseTotal]).toEqual([undefined, 30])
  await closings.save({ shopId: main, date: today, upiBreakdown: { GPay: 10.1, Paytm: 20.2 }, upiTotal: 30.3 })
  await dashboard.loadDayClosing()
  expect(dashboard.upiTotal).toBe(30.3)
  const before = calls()
  // Choosing 'custom' brings no new dates, so no further summary may be asked for.
  dashboard.setDateFilter('custom')
  expect(calls()).toBe(before)
  dashboard.setDateFilter('last_7_days')
  await settle()
  expect([dashboard.expenseTotal, dashboard.customStartDate, dashboard.selectedDate()]).toEqual([
    undefined,
    undefined,
    today,
  ])
  await app.session.clearSession()
  // After the session ends, the next user must find neither figures nor the shop and period chosen
  // before.
  expect([dashboard.summary, dashboard.shopFilter, dashboard.filter]).toEqual([undefined, undefined, 'yesterday'])
})

test('a form begins with what the day has, also when a long period is shown, and never empty for want of a network', async () => {
  const { dashboard, closings, connectivity, main, station, today, recordOf } = await start()
  await closings.save({ shopId: main, date: today, expenses: { Transport: 2000 }, expenseTotal: 2000 })
  await dashboard.loadForShop(main, 'last_7_days')
  // Not awaited: the shop changes while this is on its way, so it answers false, as its closing no
  // longer belongs to what is shown.
  const asked = dashboard.loadDayClosing()
  const changed = dashboard.loadForShop(station)
  expect(await asked).toBe(false)
  await changed
  connectivity.kind = 'none'
  // Without a network and with no closing known for this shop, false keeps a form from beginning
  // empty as if nothing had been spent.
  expect(await dashboard.loadDayClosing()).toBe(false)
  await dashboard.loadForShop(main, 'last_7_days')
  // The closing of this shop is already known to the phone, so the form can begin without a
  // network.
  expect([await dashboard.loadDayClosing(), dashboard.expenses]).toEqual([true, { Transport: 2000 }])
  connectivity.kind = 'wifi'
  expect([await dashboard.loadDayClosing(), dashboard.expenses]).toEqual([true, { Transport: 2000 }])
  const both = { Transport: 2000, Tea: 20 }
  expect(await dashboard.setDayClosingExpenses(both, 2020)).toBe('saved')
  expect(await recordOf(main, 0)).toMatchObject({ expenses: both, expense_total: 2020 })
  connectivity.kind = 'none'
  // What is remembered has to follow the save, or the form would begin without Tea.
  expect([await dashboard.loadDayClosing(), dashboard.expenses]).toEqual([true, both])
  expect(await dashboard.setDayClosingExpenses({ ...both, Ice: 10 }, 2030)).toBe('refused')
  // Though refused, the typed sum stays: 2000 + 20 + 10.
  expect(dashboard.expenseTotal).toBe(2030)
})
