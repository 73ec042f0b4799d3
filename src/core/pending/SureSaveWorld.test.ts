/*
 * Tries `SureSave` against a test server that books expenses, so that a lost answer can be told
 * from a lost request. `order` disturbs coming calls, while the clock and the connectivity change
 * the phone's surroundings. The tests then compare what the form is told with the expenses booked
 * and, in some, the posts sent.
 */
import { expect, test } from 'vitest'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { ApiClient } from '../server/ApiClient.ts'
import { withRequestId } from '../server/withRequestId.ts'
import { signIn, testApp } from '../testApp.ts'
import type { EntryId } from './EntryId.ts'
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
  // Tries of one entry carry the same id; an entry from `another` has its own.
  const send = (id: EntryId) => api.post(EXPENSES, { body: withRequestId(body, id) })
  const look: Look = async () => {
    const { data } = await api.get<{ expenses: Expense[] }>(EXPENSES)
    // An answer without data gives undefined, not an empty list: what couldn't be read isn't known
    // to be absent.
    const equal = data?.expenses.filter((one) => one.amount === amount)
    return equal?.map(({ id, created_by, created_at }) => ({ id, by: created_by, at: new Date(created_at) }))
  }
  const saving = new SureSave(app, undefined)
  const tap = () => saving.save(send, look)
  // The `SureSave` is made here, outside the returned function, so calling that function twice is
  // two taps on one entry, not two entries.
  const another = () => {
    const next = new SureSave(app, undefined)
    return () => next.save(send, look)
  }
  // Counts by amount alone, so no other expense in the test world may be of 250.
  const booked = () => world.get(Expenses).all.filter((one) => one.amount === amount).length
  const posts = () => sent.filter((call) => call === `POST ${EXPENSES}`).length
  return { ...phone, connectivity, clock, reload: look, tap, another, booked, posts, saving }
}

test('only the answer is lost: it ends as saved, once', async () => {
  const { order, tap, booked, posts } = await form()
  await order('fail', { path: EXPENSES, method: 'POST', cut: true })
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('when the read after it fails as well, the next tap finds it and sends nothing', async () => {
  const { order, tap, booked, posts, saving } = await form()
  await order('fail', { path: EXPENSES, method: 'POST', cut: true })
  // The read has to fail too, or the first tap would already end as saved, as in the test above.
  await order('fail', { path: EXPENSES, method: 'GET' })
  expect([await tap(), saving.locked]).toEqual(['unknown', true])
  expect([await tap(), booked(), posts()]).toEqual(['saved', 1, 1])
})

test('what arrives long after the time-out is one record', async () => {
  const { order, tap, booked, posts, clock } = await form()
  // `before` puts the delay ahead of the booking: after 20 seconds nothing is booked, after 20 +
  // 40 = 60 it is.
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
  // Refused and not unknown: without a network it is certain that nothing has left, so the form is
  // unlocked for another try.
  expect([await tap(), saving.locked, booked()]).toEqual(['refused', false, 0])
  connectivity.become('wifi')
  expect([await tap(), booked()]).toEqual(['saved', 1])
})

const HOUR = 3_600_000

// `known` is an error that the phone's clock has from the start, `jump` one that is added just
// before the second entry. The number in `ends` counts both equal expenses: 2 means that the
// second was booked once, by its first try or by the repeat.
test.each<[string, { known?: number; jump?: number; arrives: boolean; ends: [string, number] }]>([
  ['was slow, and it got lost', { known: -HOUR, arrives: false, ends: ['saved', 2] }],
  ['was fast, and it arrived', { known: HOUR, arrives: true, ends: ['saved', 2] }],
  ['had just been put back, and it got lost', { jump: -24 * HOUR, arrives: false, ends: ['saved', 2] }],
  // Nobody can know whether this is it, or one that its user has made on another phone.
  ['had just jumped ahead, and it arrived', { jump: 24 * HOUR, arrives: true, ends: ['unknown', 2] }],
])('the phone’s clock is put right between two tries of a second equal entry: it %s', async (_, given) => {
  const { known = 0, jump = 0, arrives, ends } = given
  const phoneClock = testClock()
  const { order, tap, another, reload, booked, clock } = await form({ clock: phoneClock })
  // Sets the phone's clock `ms` away from `clock`. A new call replaces the earlier error and
  // doesn't add to it.
  const isWrongBy = (ms: number) => phoneClock.set(new Date(clock.now().getTime() + ms))
  isWrongBy(known)
  expect(await tap()).toBe('saved')
  await clock.move(600_000)
  isWrongBy(known)
  // The last contact with the server before the jump, with the clock still wrong by `known` only.
  await reload()
  await clock.move(2000)
  isWrongBy(known + jump)
  await order('fail', { path: EXPENSES, method: 'POST', ...(arrives ? { cut: true } : { status: 504 }) })
  // With this read failing as well, the form learns the same in each row, 'unknown'. Whether the
  // expense was booked shows only at the server.
  await order('fail', { path: EXPENSES, method: 'GET' })
  const again = another()
  expect(await again()).toBe('unknown')
  await clock.move(60_000)
  isWrongBy(0)
  expect([await again(), booked()]).toEqual(ends)
})
