import { expect, test } from 'vitest'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { ApiClient } from '../server/ApiClient.ts'
import { signIn, testApp } from '../testApp.ts'
import { type Look, SureSave } from './SureSave.ts'

const EXPENSES = '/api/finance/expenses'

interface Expense {
  readonly id: string
  readonly amount: number
  readonly created_by: string
  readonly created_at: string
}

/** A form for an expense of 250 rupees, at the stand-in. */
async function form(given: Parameters<typeof testApp>[0] = {}) {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity, ...given })
  const { app, world, clock, sent } = phone
  await signIn(phone, '9000000003')
  const api = app.get(ApiClient)
  const amount = 250
  const body = {
    shop_id: world.get(Shops).all[0]!.id,
    category_id: world.get(Expenses).categories[0]!.id,
    amount,
  }
  const send = () => api.post(EXPENSES, { body })
  const look: Look = async () => {
    const { data } = await api.get<{ expenses: Expense[] }>(EXPENSES)
    const equal = data?.expenses.filter((one) => one.amount === amount)
    return equal?.map(({ id, created_by, created_at }) => ({ id, by: created_by, at: new Date(created_at) }))
  }
  const saving = new SureSave(app, undefined)
  const tap = () => saving.save(send, look)
  const another = () => new SureSave(app, undefined).save(send, look)
  const booked = () => world.get(Expenses).all.filter((one) => one.amount === amount).length
  const posts = () => sent.filter((call) => call === `POST ${EXPENSES}`).length
  return { ...phone, connectivity, clock, tap, another, booked, posts, saving }
}

test('only the answer is lost: it ends as saved, once', async () => {
  const { order, tap, booked, posts } = await form()
  await order('fail', { path: EXPENSES, method: 'POST', cut: true })
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('when the read after it fails as well, the next tap finds it and sends nothing', async () => {
  const { order, tap, booked, posts, saving } = await form()
  await order('fail', { path: EXPENSES, method: 'POST', cut: true })
  await order('fail', { path: EXPENSES, method: 'GET' })
  expect([await tap(), saving.locked]).toEqual(['unknown', true])
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('what arrives long after the time-out is one record', async () => {
  const { order, tap, booked, posts, clock } = await form()
  await order('delay', { path: EXPENSES, method: 'POST', before: true, ms: 60_000 })
  const first = tap()
  await clock.move(20_000)
  expect([await first, booked()]).toEqual(['unknown', 0])
  await clock.move(40_000)
  await expect.poll(booked).toBe(1)
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('without a network nothing is sent, and the form may try again', async () => {
  const { connectivity, tap, booked, saving } = await form()
  connectivity.become('none')
  expect([await tap(), saving.locked, booked()]).toEqual(['refused', false, 0])
  connectivity.become('wifi')
  expect([await tap(), booked()]).toEqual(['saved', 1])
})

test('the phone’s clock jumps ahead right before the tap, and the answer is lost: it is found all the same', async () => {
  const phoneClock = testClock()
  const { order, tap, booked, posts } = await form({ clock: phoneClock })
  phoneClock.set(new Date('2026-01-17T06:30:00Z'))
  await order('fail', { path: EXPENSES, method: 'POST', cut: true })
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('the phone’s clock was put back right before the tap: an equal entry of that day isn’t taken for one that got lost', async () => {
  const phoneClock = testClock()
  const { order, tap, another, booked, clock } = await form({ clock: phoneClock })
  expect(await tap()).toBe('saved')
  await clock.move(3_600_000)
  phoneClock.set(new Date('2026-01-14T06:30:00Z'))
  await order('fail', { path: EXPENSES, method: 'POST', status: 504 })
  expect([await another(), booked()]).toEqual(['unknown', 1])
})
