/*
 * Sets the phone's clock by hand and checks which day and time `FormDay` gives an entry: shortly
 * after midnight, after a choice, and while the phone's clock is wrong but the server's `Date`
 * header is right.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { ServerClock } from '../server/ServerClock.ts'
import { testApp } from '../testApp.ts'
import { FormDay } from './FormDay.ts'

const HOUR = 3_600_000
const at = (time: string) => new Date(`2026-01-${time}+05:30`)

test('what wants a time gets the hour of the opening on the day of the entry', () => {
  const { app } = testApp({ clock: testClock(at('16T00:20')) })
  const entry = new FormDay(app).begin()
  // Twenty past midnight is before four, so the day is the 15th, and the time moves back by the
  // same 24 hours.
  expect([entry.day, entry.time]).toEqual(['2026-01-15', at('15T00:20')])
  entry.choose('2026-01-10')
  expect([entry.day, entry.time]).toEqual(['2026-01-10', at('10T00:20')])
})

test.each([
  ['was wrong when the form was opened, and the server hadn’t answered yet', 0],
  ['was right, and is set wrong while the form is open', 1],
])('the day is right though the phone’s clock %s', (_, isRightBefore) => {
  // Fifty hours are over two days, so a day taken from the phone's clock would miss the 15th
  // either way.
  for (const wrong of [-50, 50]) {
    const clock = testClock(at('15T20:00'))
    const { app } = testApp({ clock })
    const hear = (time: string) => app.get(ServerClock).hear(new Headers({ Date: at(time).toUTCString() }))
    const setWrong = (time: string) => clock.set(new Date(at(time).getTime() + wrong * HOUR))
    if (isRightBefore) hear('15T20:00')
    else setWrong('15T20:00')
    const entry = new FormDay(app).begin()
    setWrong('15T20:05')
    hear('15T20:05')
    expect(entry.day).toBe('2026-01-15')
    setWrong('16T09:00')
    hear('16T09:00')
    expect(entry.day).toBe('2026-01-15')
  }
})
