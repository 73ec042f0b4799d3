/*
 * Runs DayHomeState against the test app's own backend, where sheets and failures can be ordered
 * in advance. The tests hold it to one rule: a figure is whole and fresh, or it is undefined. They
 * cover long periods, the days asked for as missing, and the reading before a day is closed.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { DayHomeState, weekOf } from './DayHomeState.ts'

async function home() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shopId = phone.world.get(Shops).all[0]!.id
  const today = businessToday(phone.clock.now())
  // Without `from` it makes a single day, and `isDay` follows from that. Each call builds its own
  // week too, so two states share no loaded sheets.
  const of = (day: IsoDay, from = day) =>
    new DayHomeState(
      phone.app,
      { shopId, day, today, from, to: day, isDay: from === day },
      weekOf(phone.app, shopId, today),
    )
  return { ...phone, shopId, today, of }
}

test('a busy month is added up to its last sheet, or not at all', async () => {
  const { order, shopId, today, of } = await home()
  for (let at = 0; at < 9; at++) await order('sheet', { shop_id: shopId, status: 'approved', amount: 100, days: 28 })
  // From 28 days ago to yesterday: 28 days, both ends included.
  const state = of(addDays(today, -1), addDays(today, -28))
  await state.load()
  expect(state.value?.count).toBeGreaterThan(250)
  await order('fail', { path: '/api/sales/daily-sales', times: 9 })
  // A new object, so there is no value from the load above to fall back on.
  const failed = of(addDays(today, -1), addDays(today, -28))
  await failed.load()
  expect([failed.value, failed.hasFailed]).toEqual([undefined, true])
})

test('a day of last month asks for nothing that was sent this week', async () => {
  const { today, of } = await home()
  const state = of(addDays(today, -20))
  await state.load()
  // The demo shop has one sheet that was sent back.
  expect(state.missing(undefined)).toEqual([addDays(today, -5)])
  // For a shop that began today, the same sheets leave no day to ask for.
  expect(state.missing(today)).toEqual([])
  expect(state.isClosed).toBe(true)
  // This day lies before the last week, so the strip had to fetch sheets of its own.
  expect(state.done?.has(addDays(today, -20))).toBe(true)
})

test('without a summary nothing is equal, and the day isn’t closed on half the figures, or old ones', async () => {
  const { order, shopId, today, of } = await home()
  const path = '/api/sales/dashboard/summary'
  // Two refusals: the first meets `load`, the second the first `figuresToClose`. The next call
  // gets through.
  await order('fail', { path, status: 403, times: 2 })
  const state = of(addDays(today, -4))
  await state.load()
  expect(state.value).toMatchObject({ count: 1, expected: undefined, isEqual: false })
  expect(state.hasSummaryFailed).toBe(true)
  expect(await state.figuresToClose()).toBeUndefined()
  const known = await state.figuresToClose()
  expect(known?.figures.expected).toBe(
    known!.figures.sale - known!.summary.purchaseAmount - known!.summary.expenseAmount,
  )
  expect(state.hasSummaryFailed).toBe(false)
  // A colleague's sheet, while the page stands open.
  await order('sheet', { shop_id: shopId, status: 'approved', amount: 100, days: 5 })
  // The count goes from 1 to 2 only if the sheets are read again, not taken from the load before.
  expect((await state.figuresToClose())?.figures.count).toBe(2)
})
