/*
 * Feeds `ServerClock` answers with a chosen "Date" header while the phone's clock is fast, slow,
 * set anew or woken from sleep, and checks the time and day it then gives. `hear` measures the
 * difference against the phone's clock at that moment, so each test sets the clock before it lets
 * an answer be heard.
 */
import { autorun } from 'mobx'
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { App } from '../App.ts'
import { testApp } from '../testApp.ts'
import { ServerClock } from './ServerClock.ts'

const HOUR = 3_600_000

// The numbers are hours: how wrong the clock is at first, how long the app stays closed, and how
// wrong the clock is at the next start. In the last row 72 is stored as the difference at -72; at
// the next start the phone shows 10, so 82 hours have passed, which is at least 72, and the
// difference is dropped.
test.each([
  ['fast, and still so after a week', 72, 168, 72],
  ['slow, and still so the next morning', -72, 10, -72],
  ['fast, and set right while the app was closed', 72, 10, 0],
  ['slow, and set right while the app was closed', -72, 10, 0],
])('before the first answer the time is right though the phone’s clock was %s', (_, wrong, closed, wrongThen) => {
  const { app, clock } = testApp()
  const start = clock.now().getTime()
  const setClock = (hours: number) => clock.set(new Date(start + hours * HOUR))
  setClock(wrong)
  app.get(ServerClock).hear(new Headers({ Date: new Date(start).toUTCString() }))
  setClock(closed + wrongThen)
  // A second `App` on the same platform is the next start: it has heard nothing yet and finds only
  // the stored difference.
  expect(new App(app.platform).get(ServerClock).now().getTime()).toBe(start + closed * HOUR)
})

const heard = (app: App, time: number, askedAt?: Date) =>
  app.get(ServerClock).hear(new Headers({ Date: new Date(time).toUTCString() }), askedAt)

test('an answer of last evening, read when the phone wakes, doesn’t put the clock back to it', () => {
  const { app, clock } = testApp()
  const evening = clock.now()
  heard(app, evening.getTime())
  clock.set(new Date(evening.getTime() + 10 * HOUR))
  // Asked in the evening and read 10 hours later, the answer only says that the difference lies
  // between -10 hours and 0. The 0 known before fits, so it stays.
  heard(app, evening.getTime(), evening)
  expect(app.get(ServerClock).now()).toEqual(clock.now())
})

test('a clock that was a day fast is believed as soon as it is set right, without a network too', () => {
  const { app, clock } = testApp()
  const start = clock.now()
  clock.set(new Date(start.getTime() + 24 * HOUR))
  heard(app, start.getTime())
  expect(app.get(ServerClock).now()).toEqual(start)
  // This is 24 hours before the last answer was heard, far more than the minute allowed, so `at`
  // no longer applies the difference of -24 hours.
  clock.set(start)
  expect(app.get(ServerClock).now()).toEqual(start)
})

test('whoever looks at the day sees the next one at midnight, when the phone wakes, and when its clock was wrong', async () => {
  const lifecycle = testLifecycle()
  const clock = testClock(new Date('2026-01-15T23:59:30+05:30'))
  const { app } = testApp({ clock, lifecycle })
  const seen: string[] = []
  // The timer for midnight and the listener for waking exist only while somebody observes the day,
  // so the autorun has to stay until `end`.
  const end = autorun(() => seen.push(app.get(ServerClock).today))
  await clock.move(60_000)
  expect(seen).toEqual(['2026-01-15', '2026-01-16'])
  clock.set(new Date('2026-01-18T08:00+05:30'))
  lifecycle.become('front')
  expect(seen.at(-1)).toBe('2026-01-18')
  // The difference jumps from 0 to -24 hours, and that alone makes the autorun look again: neither
  // midnight nor a wake-up takes place here.
  heard(app, Date.parse('2026-01-17T08:00+05:30'))
  expect(seen).toEqual(['2026-01-15', '2026-01-16', '2026-01-18', '2026-01-17'])
  end()
})

test('the evening lasts until four in the morning', async () => {
  const clock = testClock(new Date('2026-01-15T23:00+05:30'))
  const { app } = testApp({ clock })
  const seen: string[] = []
  const end = autorun(() => seen.push(app.get(ServerClock).evening))
  // One millisecond before 04:00, the last moment that still counts as the evening of the 15th.
  await clock.move(5 * HOUR - 1)
  expect(seen).toEqual(['2026-01-15'])
  await clock.move(1)
  expect(seen).toEqual(['2026-01-15', '2026-01-16'])
  end()
})
