/*
 * Tests NotificationState against a test server and a clock that is moved by hand. Each test
 * starts with a new app and the owner signed in, then counts the requests sent or orders the
 * server to fail or delay, to see what the state shows meanwhile. They cover the pause between
 * counts, kept pages, marks shown before the answer, the change of person and the failing list.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { testPush } from '#platform/push/testPush.ts'
import { NotificationState } from './NotificationState.ts'

const [OWNER, SALESMAN] = ['9000000001', '9000000006'] as const
const [LIST, COUNT] = ['GET /api/notifications', 'GET /api/notifications/unread-count'] as const

let phone: ReturnType<typeof testApp<{ push: ReturnType<typeof testPush> }>>
let state: NotificationState

beforeEach(async () => {
  phone = testApp({ push: testPush() })
  await signIn(phone, OWNER)
  state = phone.app.get(NotificationState)
})

const asked = (call: string) => phone.sent.filter((one) => one === call).length
const rows = () => state.visible?.notifications ?? []
/**
 * Waits for a full page, 100 being the limit the state asks for. The tests never call the returned
 * `close`, so the list counts as shown and is loaded again after each change.
 */
const open = async () => {
  const close = state.show()
  await vi.waitFor(() => expect(rows()).toHaveLength(100))
  await settle()
  return close
}

test('the count is asked for once in ten seconds, at once after a change, and not forgotten after a push', async () => {
  state.askForCount()
  await vi.waitFor(() => expect(state.unreadCount).toBe(100))
  await phone.clock.move(3000)
  state.askForCount()
  // Three seconds after the first question seven are left of the pause, so this one is dropped.
  await settle()
  expect(asked(COUNT)).toBe(1)
  const { handlers } = phone.app.get(FCMService)
  // Two pushes within the pause share one timer, set for the remaining 7000 ms: the move below
  // brings one more request, not two.
  handlers.notification?.()
  handlers.notification?.()
  await phone.clock.move(7000)
  await settle()
  expect(asked(COUNT)).toBe(2)
  await phone.order('fail', { path: '/api/notifications/unread-count' })
  // "changed" doesn't wait for the pause. The request fails, and the last known 100 stays.
  state.askForCount('changed')
  await settle()
  expect([asked(COUNT), state.unreadCount]).toEqual([3, 100])
})

test('a filter that was seen before asks again only for what is new', async () => {
  await open()
  const all = rows()
  state.pick('inventory')
  // Each filter has a page of its own, and this one has no value yet.
  expect(state.visible).toBeUndefined()
  await vi.waitFor(() => expect(rows().every(({ category }) => category === 'inventory')).toBe(true))
  await settle()
  state.pick(undefined)
  expect(rows()).toEqual(all)
  // One request for each of the two filters; going back to the first cost none.
  expect(asked(LIST)).toBe(2)

  await phone.order('notification', { phone: OWNER, type: 'general', title: 'New' })
  phone.app.get(FCMService).handlers.notification?.()
  // The page is out of date after the push, but its rows stay until the new answer is there.
  expect(rows()).toEqual(all)
  await vi.waitFor(() => expect(rows()[0]!.title).toBe('New'))
})

test('marks are there at once, and a failure takes back its own alone', async () => {
  await open()
  const [first, second, third] = rows().filter(({ isRead }) => !isRead)
  const isRead = () => [first, second].map((one) => rows().find(({ id }) => id === one!.id)?.isRead)
  await phone.order('fail', { path: `/api/notifications/${first!.id}` })
  const failing = state.markAsRead(first!.id)
  // Read before the server has answered: 100 less the one mark is 99. After the failure both are
  // as before.
  expect([isRead(), state.visibleUnread]).toEqual([[true, false], 99])
  expect(await failing).toBe(false)
  expect([isRead(), state.visibleUnread]).toEqual([[false, false], 100])

  await phone.order('delay', { path: '/api/notifications/mark-all-read', ms: 5000 })
  await phone.order('fail', { path: '/api/notifications/mark-all-read' })
  const all = state.markAllAsRead()
  expect(isRead()).toEqual([true, true])
  // The second is now marked twice, by the tap on all and by its own. When the first of these
  // fails, only its own list of ids is taken back, so the second stays read and 99 are left.
  expect(await state.markAsRead(second!.id)).toBe(true)
  await phone.clock.move(5000)
  expect(await all).toBe(false)
  await vi.waitFor(() => expect([isRead(), state.visibleUnread, state.unreadCount]).toEqual([[false, true], 99, 99]))

  await phone.order('fail', { path: '/api/notifications/', method: 'DELETE' })
  const deleting = state.deleteNotification(third!.id)
  // The row is gone at once and comes back when the deletion fails. The second attempt succeeds
  // and, as the row was unread, brings the count from 99 to 98.
  expect(rows()).toHaveLength(99)
  expect([await deleting, rows().length]).toEqual([false, 100])
  await state.deleteNotification(third!.id)
  await vi.waitFor(() => expect(state.unreadCount).toBe(98))
  expect(rows().some(({ id }) => id === third!.id)).toBe(false)
})

test('the next person finds nothing of the one before, and no late answer', async () => {
  await open()
  state.pick('sales')
  state.toggleUnread()
  await phone.order('delay', { path: '/api/notifications', method: 'POST', ms: 5000 })
  // The new filter may have no rows yet. Any id will do, since only the late answer matters here.
  const late = state.markAsRead(rows()[0]?.id ?? 'x')
  await phone.app.session.clearSession()
  await signIn(phone, SALESMAN)
  expect([state.visible, state.filter, state.showsOnlyUnread, state.unreadCount]).toEqual([
    undefined,
    undefined,
    false,
    0,
  ])
  await phone.clock.move(5000)
  // The answer belongs to a session that has ended, so it gives undefined, neither true nor false,
  // and changes nothing for the next person.
  expect(await late).toBeUndefined()
  state.show()
  await vi.waitFor(() => expect(rows()).toHaveLength(20))
  expect(state.visibleUnread).toBe(5)
})

test('without a list the server’s count is shown; the newest leave out what this phone has already', async () => {
  // Fails only the list with a limit of 100. The newest are asked for with a limit of 50 and still
  // arrive.
  await phone.order('fail', { path: '/api/notifications?limit=100', times: 9 })
  state.show()
  // With the page failed, the number comes from the separate count.
  await vi.waitFor(() => expect(state.visibleUnread).toBe(100))
  const updates = (await state.newest())!.notifications.filter(({ type }) => type === 'app_update')
  expect(new Set(updates.map(({ title }) => title))).toEqual(new Set(['Brevanto 2.3.0']))
})
