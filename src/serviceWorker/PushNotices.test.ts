import { beforeEach, expect, test, vi } from 'vitest'
import { PUSH_OWNER, PUSH_TAP, pushBox } from '#data/push/pushBox.ts'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import { readPushMessage } from '#platform/push/readPushMessage.ts'
import { PushNotices } from './PushNotices.ts'
import type { AppWindow, WorkerScope } from './workerScope.ts'

const open = (visibilityState: DocumentVisibilityState) => ({
  visibilityState,
  focused: false,
  postMessage: vi.fn(),
  focus: vi.fn(async () => {}),
})

let windows: ReturnType<typeof open>[]
let owner: string | undefined
let shown: [title: string, options: NotificationOptions][]
const openWindow = vi.fn(async () => {})
const box = pushBox(testBoxes())
let notices: PushNotices

beforeEach(async () => {
  windows = []
  owner = 'tenant/user'
  shown = []
  await box.clear()
  await box.put(PUSH_OWNER, 'tenant/user')
  const registration = { showNotification: async (...notice: (typeof shown)[0]) => void shown.push(notice) }
  const clients = { matchAll: async () => windows as readonly AppWindow[], openWindow }
  const worker = { registration, clients } as unknown as WorkerScope
  notices = new PushNotices({ worker, box, owner: async () => owner, installedVersion: '2.0.0' })
})

const arrive = (data: object, notification?: object, fcmMessageId = crypto.randomUUID()) =>
  notices.arrived(readPushMessage({ fcmMessageId, data, notification }))

test.each([
  [{ silent: 'TRUE', priority: 'critical' }, { silent: true }],
  [{ priority: 'low', type: 'critical' }, { silent: true }],
  [{ priority: 'Urgent' }, { requireInteraction: true, vibrate: [200, 100, 200] }],
  [{ type: 'stock' }, { vibrate: [200, 100, 200] }],
  [{ type: 'app_update' }, {}],
  [{ type: 'app_update', target_version: '2.1' }, {}],
])('a push with %o is shown with %o', async (data, options) => {
  await arrive(data)
  const { body, data: kept, icon: _icon, tag: _tag, ...rest } = shown[0]![1]
  expect([shown[0]![0], body, kept, rest]).toEqual(['Brevanto', '', data, options])
})

test.each([{ type: 'app_config_changed' }, { type: 'app_update', target_version: '2.0' }, { kind: 'incoming_call' }])(
  'a push with %o is no notification',
  async (data) => {
    await arrive(data)
    expect(shown).toEqual([])
  },
)

test('the same words within half an hour are one notification, others are each their own', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const cash = { title: 'Cash', body: '5,000' }
  await Promise.all([arrive({}, cash), arrive({}, cash), arrive({}, { ...cash, body: '6,000' })])
  expect(shown.map(([, { body }]) => body)).toEqual(['5,000', '6,000'])
  expect(new Set(shown.map(([, { tag }]) => tag)).size).toBe(2)
  vi.advanceTimersByTime(1_800_000)
  await arrive({}, cash)
  expect(shown).toHaveLength(3)
  vi.useRealTimers()
})

test('nothing is shown for somebody who has left, also not to the next one', async () => {
  for (const next of [undefined, 'tenant/other']) {
    owner = next
    await arrive({}, { title: 'Cash' })
  }
  owner = 'tenant/user'
  await box.delete(PUSH_OWNER)
  await arrive({}, { title: 'Cash' })
  expect(shown).toEqual([])
})

test('who sees the app decides there; a tap brings it to the front, or opens it', async () => {
  const [hidden, visible] = [open('hidden'), open('visible')]
  windows = [hidden, visible]
  await arrive({}, { title: 'Cash' })
  expect(shown).toEqual([])
  expect([hidden, visible].map(({ postMessage }) => postMessage.mock.calls[0]![0].mayShow)).toEqual([false, true])

  const tapped = { data: { type: 'cash_request' }, close: vi.fn() }
  await notices.tapped(tapped)
  expect([visible.focus, hidden.focus].map((focus) => focus.mock.calls.length)).toEqual([1, 0])
  windows = []
  await notices.tapped(tapped)
  expect(openWindow).toHaveBeenCalledOnce()
  expect(await box.get(PUSH_TAP)).toBe('{"type":"cash_request"}')
})
