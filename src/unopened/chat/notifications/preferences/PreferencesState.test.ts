/*
 * Runs the preferences state against a test app and its test server, and compares what the state
 * holds with the record the server keeps. Before each test a fresh app is made and signed in, then
 * a fresh state is built on it, so no changes carry over. Faults are ordered per path: a failing
 * answer, a late one, or one that is cut off. The last tests need no app and check the words and
 * times of reminders.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { testPush } from '#platform/push/testPush.ts'
import { PreferencesState } from './PreferencesState.ts'
import { repeatSummary, timeOf, toggleDay } from './reminderWords.ts'

const PATH = '/api/notifications/preferences'

let phone: ReturnType<typeof testApp<{ push: ReturnType<typeof testPush> }>>
let state: PreferencesState

beforeEach(async () => {
  phone = testApp({ push: testPush() })
  await signIn(phone, '9000000001')
  state = new PreferencesState(phone.app)
})

// biome-ignore lint/suspicious/noExplicitAny: a test looks into the server's record
const held = () => (phone.world.holds().notification_preferences as any[])[0]

// The failed load leaves `record` undefined. So `changeChannel` returns before it makes a change,
// and `save` finds nothing to send and gives undefined, not false.
test('without the server’s own record nothing can be changed or sent', async () => {
  await phone.order('fail', { path: PATH, status: 503, times: 9 })
  const before = held()
  await state.stored.load()
  state.changeChannel('email', true)
  expect([state.record, state.hasChanges, await state.save(), held()]).toEqual([undefined, false, undefined, before])
})

test('one channel changes one channel, and the rest of the record stays', async () => {
  await state.stored.load()
  state.changeChannel('email', true)
  // The part names a time and no days, so the reminder's own days have to come through the merge.
  // Place 1 is the second reminder, as places count from 0.
  state.changeReminder(1, { time: '08:15' })
  expect(await state.save()).toBe(true)
  // An empty {} matches a reminder of any content, but `toMatchObject` still compares the length
  // of arrays: a record that comes back with two reminders fails here.
  expect(held()).toMatchObject({
    channels: { in_app: true, push: true, email: true, sms: true, whatsapp: false },
    alert_types: { gst_due: true, price_change: false },
    digest_mode: true,
    digest_frequency: 'weekly',
    reminders: [{ time: '21:00' }, { time: '08:15', days: ['daily'] }, {}],
  })
  expect(state.hasChanges).toBe(false)
})

test('what is changed during a save is still to be saved, and who leaves then saves both', async () => {
  await state.stored.load()
  await phone.order('delay', { path: PATH, ms: 5000 })
  state.changeChannel('email', true)
  // Not awaited yet: the answer is held back until the clock moves, and the next change has to
  // fall in between. That change makes a new object, so the first save no longer finds its own in
  // `changed` and leaves it there for `saveAll`.
  const saving = state.save()
  state.changeChannel('whatsapp', true)
  const leaving = state.saveAll()
  await phone.clock.move(5000)
  expect([await saving, await leaving, state.hasChanges]).toEqual([true, true, false])
  expect(held().channels).toMatchObject({ email: true, whatsapp: true })
})

test('a save whose answer is lost keeps the changes, and the next one brings them again', async () => {
  await state.stored.load()
  state.change({ quietHoursEnabled: true, quietHoursStart: '22:30' })
  // The order names PUT, so it is the save that is cut off. The first save gives false and keeps
  // `changed`; the second sends the same values and clears it.
  await phone.order('fail', { path: PATH, method: 'PUT', cut: true })
  expect([await state.save(), state.hasChanges]).toEqual([false, true])
  expect([await state.save(), state.hasChanges]).toEqual([true, false])
  expect(held()).toMatchObject({ quiet_hours_enabled: true, quiet_hours_start: '22:30' })
})

test('push is on only when this phone is reached', async () => {
  await state.stored.load()
  // Turned off first, so that the refusal below can be seen to leave it off and the later consent
  // to turn it on.
  state.changeChannel('push', false)
  phone.platform.push.answer = 'denied'
  expect([await state.enablePush(), state.record?.channels.push]).toEqual([false, false])
  phone.platform.push.answer = 'granted'
  await vi.waitFor(async () => expect(await state.enablePush()).toBe(true))
  expect(state.record?.channels.push).toBe(true)
})

// Six days read as "Weekdays + Sat" when Sunday is the one left out. Six days with Sunday among
// them are listed by name, in the order given and not in that of the week.
test.each([
  [['daily'], 'Every day'],
  [['mon', 'tue', 'wed', 'thu', 'fri', 'sat'], 'Weekdays + Sat'],
  [['sun', 'tue', 'wed', 'thu', 'fri', 'mon'], 'Sun, Tue, Wed, Thu, Fri, Mon'],
  [['mon', 'tue', 'wed', 'thu', 'fri'], 'Weekdays'],
  [['sun', 'sat'], 'Weekends'],
  [['fri', 'mon'], 'Fri, Mon'],
])('%j reads "%s"', (days, summary) => {
  expect(repeatSummary(days)).toBe(summary)
})

test('a day is taken out of "daily", and odd times are read all the same', () => {
  // Taking Monday out of "daily" gives an empty list, not the other six days: "daily" is one
  // entry, and it goes as a whole.
  expect([toggleDay(['daily'], 'mon'), toggleDay(['fri'], 'mon'), toggleDay(['fri', 'mon'], 'fri')]).toEqual([
    [],
    ['fri', 'mon'],
    ['mon'],
  ])
  const clock = (text: string) => [timeOf(text).getHours(), timeOf(text).getMinutes()]
  // Hour and minute fall back separately: "7" keeps its hour and gets minute 0, while "x:y" loses
  // both and reads as 9:00.
  expect(['21:05', '', '7', 'x:y'].map(clock)).toEqual([
    [21, 5],
    [9, 0],
    [7, 0],
    [9, 0],
  ])
})
