/*
 * Runs the offline queue against a simulated server, with a clock and a network that the tests
 * move by hand. Greetings are chosen through the provider, time is let pass, and then three things
 * are compared: what the server holds, how many requests went out, and what still waits. Each test
 * gets a new phone with the manager signed in.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { profileCalls } from '#data/people/account/profileCalls.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { sendGreetings } from '#unopened/chat/offline-queue/sendGreetings.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { OfflineQueueService } from './OfflineQueueService.ts'
import { readQueuedRequest } from './QueuedRequest.ts'

const MANAGER = '9000000003'
const connectivity = testConnectivity()
let phone: ReturnType<typeof testApp>
let queue: OfflineQueueService

// The connectivity is shared by all the tests, and one may end without a network, so it is set
// back before the phone is built.
beforeEach(async () => {
  connectivity.become('wifi')
  phone = testApp({ connectivity })
  queue = phone.app.get(OfflineQueueService)
  sendGreetings(phone.app)
  await signIn(phone, MANAGER)
})

const choose = (text: string) => phone.app.get(TagLineProvider).setTagLine(text)
const greetingOf = (number: string) =>
  (phone.world.holds().people as { phone: string; tagLine?: string }[]).find((one) => one.phone === number)?.tagLine
/**
 * Counts refused tries too, which is how the limit of five can be seen.
 */
const puts = () => phone.sent.filter((call) => call === 'PUT /api/auth/profile').length
/**
 * Time goes in steps of at most 5 seconds, 12,000 ms as 5000, 5000 and 2000, so that work started
 * by a timer can settle before the next step.
 */
const pass = async (ms: number) => {
  for (let left = ms; left > 0; left -= 5000) {
    await phone.clock.move(Math.min(5000, left))
    await settle()
  }
}

// Both choices share the id "tag_line", so the second replaces the first. Passes without a network
// stop before trying, hence a retryCount of 0 after three minutes. The second window recounts so
// that its own timer runs as well, and the lock leaves a single PUT.
test('the last greeting chosen offline waits as long as it takes, and is sent once by two windows', async () => {
  connectivity.become('none')
  await choose('first')
  await choose('second')
  const other = phone.open()
  await other.get(OfflineQueueService).recount()
  await pass(180_000)
  expect(queue.requests).toMatchObject([{ id: 'tag_line', method: 'PUT', retryCount: 0 }])
  expect(greetingOf(MANAGER)).toBeUndefined()
  connectivity.become('wifi')
  await pass(10_000)
  expect([greetingOf(MANAGER), puts(), queue.requests]).toEqual(['second', 1, []])
  await other.get(OfflineQueueService).recount()
  expect(other.get(OfflineQueueService).requests).toEqual([])
})

// The cut request did reach the server, so the queue forgets it; its key was also that of "first",
// which therefore can't follow later.
test('what may have arrived, or was refused, doesn’t wait; neither does an older choice come back after it', async () => {
  connectivity.become('none')
  await choose('first')
  connectivity.kind = 'wifi'
  await phone.order('fail', { path: '/api/auth/profile', cut: true })
  await choose('second')
  await pass(20_000)
  expect([greetingOf(MANAGER), puts(), queue.requests]).toEqual(['second', 1, []])
})

// After each refusal the wait doubles: 10, 20, 40 and 80 seconds, 150 in all, which fits into the
// last 200. Nine failures are ordered so that the limit of tries ends it, not a success.
test('a refused request is tried five times, at growing distances, and then given up', async () => {
  connectivity.become('none')
  await choose('first')
  vi.spyOn(console, 'error').mockReturnValue()
  await phone.order('fail', { path: '/api/auth/profile', times: 9 })
  connectivity.become('wifi')
  await pass(5000)
  expect(queue.requests[0]?.retryCount).toBe(1)
  await pass(15_000)
  expect(queue.requests[0]?.retryCount).toBe(2)
  await pass(200_000)
  expect([puts(), queue.requests]).toEqual([5, []])
})

// Keys begin with the owner, so the second person's passes don't find the request, and it lies
// untouched until the manager returns.
test('what somebody leaves behind is neither shown nor sent in another’s name, and goes when he is back', async () => {
  connectivity.become('none')
  await choose('his')
  connectivity.kind = 'wifi'
  await signIn(phone, '9000000010')
  await pass(20_000)
  expect([queue.requests, puts(), greetingOf('9000000010')]).toEqual([[], 0, undefined])
  await signIn(phone, MANAGER)
  await pass(20_000)
  expect([greetingOf(MANAGER), greetingOf('9000000010')]).toEqual(['his', undefined])
})

test('what the one before has put into the box isn’t done in the next one’s name', async () => {
  const { tenantId, id } = phone.world.get(People).known(MANAGER)
  const box = phone.app.platform.boxes.open('offline_queue')
  // One asks for another endpoint; the other uses the right one but carries a field beyond the
  // greeting.
  const planted = [
    { method: 'POST', endpoint: '/api/finance/cash/requests/1/approve' },
    { method: 'PUT', endpoint: '/api/auth/profile', body: { tag_line: 'x', first_name: 'Thief' } },
  ]
  for (const [at, request] of planted.entries()) {
    const stored = { id: `${at}`, ...request, created_at: '2026-01-01T00:00:00Z' }
    // Must be built like the queue's own keys, or the entries would not be found and so not
    // deleted.
    await box.put(`${tenantId}/${id}|${at}`, JSON.stringify(stored))
  }
  const before = phone.sent.length
  await queue.recount()
  await pass(20_000)
  expect({ sent: phone.sent.slice(before), left: await box.keys() }).toEqual({ sent: [], left: [] })
})

// "b" is made a second before "a", so their order can only come from the age and not from the
// names.
test('the most urgent goes first, then the oldest; a stored request may lack what has a default', async () => {
  connectivity.become('none')
  const put = (id: string, priority: number) => queue.sendOrKeep(id, { ...profileCalls.greeting(id), priority })
  await put('b', 1)
  await phone.clock.move(1000)
  await put('a', 1)
  await put('urgent', 5)
  await settle()
  expect(queue.requests.map(({ id }) => id)).toEqual(['urgent', 'b', 'a'])
  const stored = { id: 'x', method: 'GET', endpoint: '/api/shops', created_at: '2026-01-01T00:00:00Z', type: 'odd' }
  expect(readQueuedRequest(new JsonFields(stored))).toMatchObject({ priority: 1, retryCount: 0, type: 'other' })
})
