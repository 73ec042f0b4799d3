/*
 * Checks what reaches the user when a push arrives or a notification is tapped, with a worker made
 * of plain lists and spies. `arrive` reads a raw push and hands it to `PushNotices`, which works
 * with a real `CallNotices`; what they show lands in `shown`, what they say to a call server in
 * `said`, and what the app is to find later in `box`. Tests steer by setting `windows` and
 * `owner`, which the fakes read anew at each use. `beforeEach` resets all of these, but `clock` is
 * one for the whole file.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { CALL_WORDS, keepCallHost, PUSH_OWNER, PUSH_TAP, pushBox, TAPPED_CALL } from '#data/chat/push/pushBox.ts'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { readPushMessage } from '#platform/push/readPushMessage.ts'
import type { PushToWindow } from '#platform/push/workerMessages.ts'
import type { SocketListener } from '#platform/sockets/Sockets.ts'
import { CallNotices } from './CallNotices.ts'
import { PushNotices } from './PushNotices.ts'
import type { AppWindow, WorkerScope } from './workerScope.ts'

/**
 * A window whose page is running: it answers at once on the port that comes with the message.
 */
const open = (visibilityState: DocumentVisibilityState) => ({
  visibilityState,
  focused: false,
  postMessage: vi.fn((_message: PushToWindow, [port]: MessagePort[]) => port?.postMessage('heard')),
  focus: vi.fn(async () => {}),
})

let windows: ReturnType<typeof open>[]
let owner: string | undefined
let shown: [title: string, options: NotificationOptions][]
const said: [address: string, text: string][] = []
const clock = testClock()
const openWindow = vi.fn(async () => {})
const box = pushBox(testBoxes())
let notices: PushNotices

beforeEach(async () => {
  openWindow.mockClear()
  windows = []
  owner = 'tenant/user'
  shown = []
  await box.clear()
  await box.put(PUSH_OWNER, 'tenant/user')
  // Emptied in place, since the sockets below write to this same array.
  said.length = 0
  const ofTag = (wanted?: string) => shown.filter(([, { tag }]) => !wanted || tag === wanted)
  const drop = (gone: typeof shown) => {
    shown = shown.filter((one) => !gone.includes(one))
  }
  const registration = {
    showNotification: async (title: string, options: NotificationOptions) => {
      // As in a browser, a notification takes the place of one with the same tag. It goes to the
      // end, so `shown` keeps the order of showing.
      drop(ofTag(options.tag))
      shown.push([title, options])
    },
    getNotifications: async ({ tag }: { tag?: string } = {}) =>
      ofTag(tag).map((notice) => ({
        data: notice[1].data,
        timestamp: shown.indexOf(notice),
        close: () => drop([notice]),
      })),
  }
  const clients = { matchAll: async () => windows as readonly AppWindow[], openWindow }
  const worker = { registration, clients } as unknown as WorkerScope
  const sockets = {
    open: (address: string, { onOpen }: SocketListener) => {
      // Opens only after the caller has its socket in hand, for it can't send without one.
      queueMicrotask(onOpen)
      // `push` answers the new length, so this is true: the text has been sent.
      return { send: (text: string) => said.push([address, text]) > 0, close: () => {} }
    },
  }
  const credentials = async () => ({ token: 'token', deviceId: 'device' })
  const stamp = async () => 'now'
  const calls = new CallNotices({ worker, box, sockets, clock, serverUrl: 'https://a.example', credentials, stamp })
  notices = new PushNotices({ worker, box, clock, calls, owner: async () => owner, installedVersion: '2.0.0' })
})

/**
 * Each push gets an id of its own unless the test names one, so equal pushes aren't equal by their
 * id.
 */
const arrive = (data: object, notification?: object, fcmMessageId = crypto.randomUUID()) =>
  notices.arrived(readPushMessage({ fcmMessageId, data, notification }))

// `silent` wins over a critical priority, and a low priority over a critical type; upper and lower
// case don't matter. An update without a target version is shown, as is one to 2.1, which is newer
// than the installed 2.0.0.
test.each([
  [{ silent: 'TRUE', priority: 'critical' }, { silent: true }],
  [{ priority: 'low', type: 'critical' }, { silent: true }],
  [{ priority: 'Urgent' }, { requireInteraction: true, vibrate: [200, 100, 200] }],
  [{ type: 'stock' }, { vibrate: [200, 100, 200] }],
  [{ type: 'app_update' }, {}],
  [{ type: 'app_update', target_version: '2.1' }, {}],
])('a push with %o is shown with %o', async (data, options) => {
  await arrive(data)
  // Icon and tag are taken out, and the rest must match exactly: `{}` means that no further option
  // was set.
  const { body, data: kept, icon: _icon, tag: _tag, ...rest } = shown[0]![1]
  expect([shown[0]![0], body, kept, rest]).toEqual(['Brevanto', '', data, options])
})

// 2.0 is no newer than the installed 2.0.0, and a call without `call_id` doesn't ring.
test.each([{ type: 'app_config_changed' }, { type: 'app_update', target_version: '2.0' }, { kind: 'incoming_call' }])(
  'a push with %o is no notification',
  async (data) => {
    await arrive(data)
    expect(shown).toEqual([])
  },
)

test('the same words within half an hour are one notification, others are each their own', async () => {
  // Only Date is faked, so that real timers go on.
  vi.useFakeTimers({ toFake: ['Date'] })
  const cash = { title: 'Cash', body: '5,000' }
  // All three start before any has ended, so the second must be recognised while the first is
  // still on its way.
  await Promise.all([arrive({}, cash), arrive({}, cash), arrive({}, { ...cash, body: '6,000' })])
  expect(shown.map(([, { body }]) => body)).toEqual(['5,000', '6,000'])
  expect(new Set(shown.map(([, { tag }]) => tag)).size).toBe(2)
  // Exactly 30 minutes: at the limit itself the same words count as new. They also need a new tag,
  // or they would replace the first and leave two.
  vi.advanceTimersByTime(1_800_000)
  await arrive({}, cash)
  expect(shown).toHaveLength(3)
  vi.useRealTimers()
})

test('a mark in somebody’s name turns no amount behind it', async () => {
  // U+202E turns the direction of what follows, so that 12,500 could be read as 005,21.
  await arrive({}, { title: '\u202eSuresh: ₹12,500', body: '\u202eSuresh asks for ₹12,500' })
  expect(shown.map(([title, { body }]) => [title, body])).toEqual([['Suresh: ₹12,500', 'Suresh asks for ₹12,500']])
})

test('after a night of messages there is room for the next one: phones show no more than so many, and no call either', async () => {
  await arrive({ kind: 'missed_call', call_id: 'c1' })
  for (let at = 0; at < 30; at++) await arrive({}, { title: 'Cash', body: `${at}` })
  const bodies = shown.map(([, { body }]) => body)
  // Of 31 notifications 15 stay: the missed call, though it is the oldest, and the last 14
  // messages, 16 to 29.
  expect([bodies.length, bodies[0], bodies[1], bodies.at(-1)]).toEqual([15, 'Missed call', '16', '29'])
})

test('nothing is shown for somebody who has left, also not to the next one', async () => {
  // First nobody is signed in, then somebody else than the owner noted in the box.
  for (const next of [undefined, 'tenant/other']) {
    owner = next
    await arrive({}, { title: 'Cash' })
  }
  owner = 'tenant/user'
  // The other way round: the user is there, but the box names no owner for the pushes.
  await box.delete(PUSH_OWNER)
  await arrive({}, { title: 'Cash' })
  expect(shown).toEqual([])
})

test('who sees the app decides there; a tap brings it to the front, or opens it', async () => {
  const [hidden, visible] = [open('hidden'), open('visible')]
  windows = [hidden, visible]
  await arrive({}, { title: 'Cash' })
  expect(shown).toEqual([])
  expect([hidden, visible].map(({ postMessage }) => postMessage.mock.calls[0]![0])).toMatchObject([
    { mayShow: false },
    { mayShow: true },
  ])

  const tapped = { data: { type: 'cash_request' }, close: vi.fn() }
  await notices.tapped(tapped)
  // The visible window is chosen although the hidden one comes first in the list.
  expect([visible.focus, hidden.focus].map((focus) => focus.mock.calls.length)).toEqual([1, 0])
  windows = []
  await notices.tapped(tapped)
  expect(openWindow).toHaveBeenCalledOnce()
  // A window that is only just opening can't be told of the tap, so the tap waits in the box.
  expect(await box.get(PUSH_TAP)).toBe('{"type":"cash_request"}')
})

test('while a page loads it hears nothing yet, so calls and notifications are shown as over a hidden app', async () => {
  const loading = open('visible')
  // The message arrives, but no answer comes back on the port.
  loading.postMessage.mockImplementation(() => {})
  windows = [loading]
  const both = Promise.all([arrive({}, { title: 'Cash' }), arrive({ kind: 'incoming_call', call_id: 'c1' })])
  // Both pushes must have asked the page before the clock moves past their wait for an answer.
  await vi.waitFor(() => expect(loading.postMessage).toHaveBeenCalledTimes(2))
  await clock.move(1000)
  await both
  // The call names no caller, so its title is the app's name.
  expect(shown.map(([title]) => title).sort()).toEqual(['Brevanto', 'Cash'])
})

test('a call rings on a hidden phone until it is taken, refused or over, and each only once', async () => {
  const push = (kind: string, call_id = 'c1') => arrive({ kind, call_id, caller_name: 'Sunita', room_token: 'r' })
  const bodies = () => shown.map(([title, { body }]) => `${title}: ${body}`)
  // Only one word is translated; the others fall back to English, as 'Decline' does below.
  await box.put(CALL_WORDS, JSON.stringify({ accept: 'Uthaayein' }))
  // Each call has its own tag, 'call c1' and 'call c2', so both stand side by side.
  await Promise.all([push('incoming_call'), push('incoming_call', 'c2')])
  expect(bodies()).toEqual(['Sunita: Incoming call', 'Sunita: Incoming call'])
  const { actions, data } = shown[0]![1] as NotificationOptions & { actions: object[] }
  expect(actions).toEqual([
    { action: 'accept', title: 'Uthaayein' },
    { action: 'decline', title: 'Decline' },
  ])
  // A kind that is neither incoming nor missed ends the ringing, here of c2 alone.
  await push('answered_elsewhere', 'c2')
  await push('missed_call')
  // Comes too late: the missed call bears the same tag, and so c1 doesn't ring again.
  await push('incoming_call')
  expect(bodies()).toEqual(['Sunita: Missed call'])

  const refused = notices.tapped({ data, close: () => {} }, 'decline')
  await clock.move(300)
  await refused
  // Call and room come from the push, token and device from the credentials.
  const address = 'wss://a.example/calls/ws?call_id=c1&token=token&role=callee&device_id=device&room_token=r'
  expect(said).toEqual([[address, '{"type":"decline"}']])
  expect(openWindow).not.toHaveBeenCalled()

  // The token goes only where the server of this very session leads its calls.
  for (const [session, host] of [
    ['before', 'a.example'],
    ['now', 'calls.example'],
  ] as const) {
    // The push names calls.example both times. A host kept under the stamp 'before' doesn't count
    // in the session 'now', so the first refusal goes to a.example, and only the second to
    // calls.example.
    await keepCallHost(box, session, 'wss://calls.example')
    const led = notices.tapped({ data: { ...data, ws_url: 'wss://calls.example/ws' }, close: () => {} }, 'decline')
    await clock.move(300)
    await led
    expect(new URL(said.at(-1)![0]).host).toBe(host)
  }
  await notices.tapped({ data, close: () => {} }, 'accept')
  expect(JSON.parse(String(await box.get(TAPPED_CALL)))).toMatchObject({ isAccepted: true, data })
  // The refusals opened nothing, so this one window comes from accepting.
  expect(openWindow).toHaveBeenCalledOnce()
})
