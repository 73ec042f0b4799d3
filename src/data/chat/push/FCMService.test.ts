import { beforeEach, expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { PushChatActivity } from '#data/chat/chat/PushChatActivity.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testPush } from '#platform/push/testPush.ts'
import { FCMService } from './FCMService.ts'
import { PushChatVisibility } from './PushChatVisibility.ts'
import { PUSH_OWNER, PUSH_TAP, pushBox } from './pushBox.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const REGISTER = 'POST /api/notifications/devices'

let phone: ReturnType<
  typeof testApp<{ push: ReturnType<typeof testPush>; connectivity: ReturnType<typeof testConnectivity> }>
>
let push: FCMService

// FCMService hooks itself to the session, the logout and the network in its constructor, so it has
// to exist before a test changes any of them.
beforeEach(async () => {
  phone = testApp({ push: testPush(), connectivity: testConnectivity() })
  await signIn(phone, SALESMAN)
  push = phone.app.get(FCMService)
})

/**
 * Reads the server's side. The inner `phone` is the number of the person, not the test app.
 */
const devices = () =>
  (phone.world.holds().push_devices as { phone: string; token: string }[]).map(({ phone, token }) => [phone, token])
/**
 * Counts requests, including those that failed.
 */
const registrations = () => phone.sent.filter((call) => call === REGISTER).length
const box = () => pushBox(phone.platform.boxes)

test('a phone is registered once for each session, with a token of its own', async () => {
  // All three lead to a registration for the same session, and SingleFlight joins them into one
  // request. The status asked afterwards finds the session registered and sends nothing.
  await Promise.all([push.start(), push.register(), push.status()])
  expect([devices(), registrations(), await push.status()]).toEqual([[[SALESMAN, 'push-1']], 1, 'ready'])
  await phone.app.get(LogoutService).logout()
  // The last call of the logout takes the device off the server, and the change of session clears
  // the box and the token. The next person therefore gets push-2.
  expect([devices(), phone.platform.push.current, await box().keys()]).toEqual([[], undefined, []])
  await signIn(phone, MANAGER)
  await push.start()
  expect(devices()).toEqual([[MANAGER, 'push-2']])
})

test('without a network a sign-out still silences the phone', async () => {
  await push.start()
  phone.platform.push.shown.push({ id: '', data: {} })
  // Cuts the calls to the server, so that the phone has to be silenced by what it can do alone.
  await phone.order('fail', { path: '/api/', times: 9, cut: true })
  await phone.app.get(LogoutService).logout()
  // The change of session starts silence() without waiting for it, so logout() may be done
  // earlier.
  await vi.waitFor(() => expect(phone.platform.push.current).toBeUndefined())
  expect([phone.platform.push.shown, await box().get(PUSH_OWNER)]).toEqual([[], undefined])
})

test('what an ended session has left behind is taken off the phone at the next start', async () => {
  await push.start()
  const { platform } = phone
  platform.push.shown.push({ id: '', data: {} })
  // A second app on the same platform parts finds the boxes, the token and the notifications of
  // the first, as after a restart.
  const next = testApp({ ...platform }).open()
  await next.session.clearSession()
  // The box still names the salesman and nobody is signed in, so the token and the notifications
  // go.
  await next.get(FCMService).silence()
  expect([platform.push.shown, platform.push.current]).toEqual([[], undefined])
})

test('only the server’s own word counts, and three tries are made', async () => {
  // Status 200 with another message isn't taken as a registration.
  await phone.order('fail', { path: '/api/notifications', status: 200, body: { message: 'Device known' }, times: 3 })
  const failed = push.register()
  // The pauses are 2000 and 4000 ms, so the tries fall at 0, 2000 and 6000.
  await phone.clock.move(6000)
  expect([await failed, registrations()]).toEqual([false, 3])
  // A network that comes back calls start(), which tries again because the session is still
  // unregistered.
  phone.platform.connectivity.become('mobile')
  await vi.waitFor(() => expect(devices()).toHaveLength(1))
})

test('what ends in another session counts for nothing', async () => {
  await phone.order('delay', { path: '/api/notifications', ms: 1000 })
  const registering = push.register()
  // Waits until the request is on its way. The session then ends between question and answer, and
  // the answer comes back to another generation.
  await vi.waitFor(() => expect(registrations()).toBe(1))
  await phone.app.session.clearSession()
  await phone.clock.move(1000)
  expect(await registering).toBe(false)
})

// No row gets as far as a request. In the last one the token fails before the server is called,
// and register() turns that into false, which status() tells as "retry".
test.each([
  [{ isSupported: false }, 'unsupported'],
  [{ allowed: 'denied' }, 'denied'],
  [{ allowed: 'default' }, 'permission'],
  [{ token: () => Promise.reject(new Error('no service')) }, 'retry'],
] as const)('a phone with %o is told as %s', async (phoneIs, status) => {
  Object.assign(phone.platform.push, phoneIs)
  await push.start().catch(() => {})
  expect([await push.status(), registrations()]).toEqual([status, 0])
})

test('a chat that is being read needs no notification, and a message that comes twice is one', async () => {
  await push.start()
  const { arrive, shown } = phone.platform.push
  const activity = phone.app.get(PushChatActivity)
  let isVisible = true
  // The function is asked at each arrival, so turning isVisible to false later takes effect
  // without registering again.
  const end = phone.app.get(PushChatVisibility).register('g1', () => isVisible)
  const chat = (id: string, group_id = 'g1') => arrive({ id, data: { type: 'chat_message', group_id } })
  chat('1')
  // A chat on screen still raises the activity, so that the page can update; just the notification
  // is left out.
  expect([activity.revision, shown.length]).toEqual([1, 0])
  chat('2', 'g2')
  chat('2', 'g2')
  isVisible = false
  chat('3')
  end()
  // Four arrivals count as three, because the second "2" was known. "1" isn't shown, as its chat
  // was visible.
  expect([activity.revision, shown.map(({ id }) => id)]).toEqual([3, ['2', '3']])
  // An id is remembered for 60 seconds. After that the same id counts as a new message.
  await phone.clock.move(60_000)
  chat('3')
  expect(activity.revision).toBe(4)
})

test('calls go to those who ring, cash to the pages that show it, and the configuration is fetched without a word', async () => {
  await push.start()
  const { arrive, shown } = phone.platform.push
  push.handlers.call = vi.fn()
  // The call is recognised by its kind, although its type says chat. It goes to the handler and
  // nowhere else. None of these messages has an id, so they aren't checked for repeats.
  arrive({ data: { kind: 'incoming_call', type: 'chat' } })
  arrive({ data: { type: ' app_config_changed ' } })
  // With false nothing may be shown, yet the cash pages still hear of it.
  arrive({ data: { type: 'deposit_approved' } }, false)
  expect([vi.mocked(push.handlers.call).mock.calls.length, shown, phone.app.get(CashNews).revision]).toEqual([1, [], 1])
})

test('a tap waits until somebody follows it, and is followed once', async () => {
  await push.start()
  const tap = vi.fn()
  // Put in after the first start, which has written the owner into the box. Without that owner the
  // tap wouldn't be handed out.
  await box().put(PUSH_TAP, '{"type":"cash_request"}')
  push.handlers.tap = tap
  await push.start()
  // The start before this has taken the tap out of the box, so neither this nor the next start
  // finds one.
  phone.platform.push.tap()
  await push.start()
  expect(tap.mock.calls).toEqual([[{ type: 'cash_request' }]])
})

test('a notification that another one has left behind leads nobody', async () => {
  const tap = vi.fn()
  push.handlers.tap = tap
  await box().putAll({ [PUSH_OWNER]: 'tenant/other', [PUSH_TAP]: '{"type":"cash_request"}' })
  // The tap is refused first, because the owner differs. The registration that follows then clears
  // the box, and the tap goes with it.
  await push.start()
  expect([tap.mock.calls, await box().get(PUSH_TAP)]).toEqual([[], undefined])
})
