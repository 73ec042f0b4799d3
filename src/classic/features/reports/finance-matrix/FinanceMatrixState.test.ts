/*
 * Runs FinanceMatrixState in a test app with a signed-in user and a clock that the tests move
 * themselves. The tests look at which period's figures stand in `dashboard`, and at how many
 * requests it took to get them.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { FinanceMatrixState } from './FinanceMatrixState.ts'

/**
 * Signs in before the state is made, because a change of session puts the state back on 'today'
 * with an empty load.
 */
async function owner() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const state = phone.app.get(FinanceMatrixState)
  // Counts afresh at each call, so it has to be called after the steps it is to judge.
  const asked = () => phone.sent.filter((call) => call === 'GET /api/finance/matrix').length
  return { ...phone, state, asked }
}

test('the figures are those of the chosen period, whichever answer comes last', async () => {
  const { state, clock, order, asked } = await owner()
  await order('delay', { path: '/api/finance/matrix', ms: 3000 })
  state.setPeriod('last_month')
  state.setPeriod('yesterday')
  // The same period again returns early, which is why three calls make two requests.
  state.setPeriod('yesterday')
  await clock.move(5000)
  expect(state.dashboard.value?.period).toBe('yesterday')
  expect(asked()).toBe(2)
})

test('opened again it shows what it has until newer figures come, but never yesterday’s figures under "Today"', async () => {
  const { state, clock, asked } = await owner()
  state.open()
  await clock.move(0)
  state.open()
  expect(state.dashboard.value?.period).toBe('today')
  await clock.move(0)
  expect(asked()).toBe(2)
  // A full day on, the business day of the last reading is no longer the clock's today, so open()
  // swaps the load before asking again.
  await clock.move(24 * 3_600_000)
  state.open()
  expect(state.dashboard.value).toBeUndefined()
  await clock.move(0)
  expect([state.dashboard.value?.period, asked()]).toEqual(['today', 3])
})

test('the next person begins on today, and with nothing of the one before', async () => {
  const phone = await owner()
  phone.state.setPeriod('last_month')
  await phone.clock.move(0)
  await phone.app.session.clearSession()
  await signIn(phone, '9000000010')
  expect([phone.state.period, phone.state.dashboard.value]).toEqual(['today', undefined])
})
