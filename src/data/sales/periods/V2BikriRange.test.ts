/*
 * Pins down which days a sales period covers, how it is keyed and asked for, and which periods lie
 * beside it. The clock stands at 15 January 2026, so the current month and year are unfinished in
 * each case. A table takes the periods through windowKey, windowQuery and stepped; the tests after
 * it cover chosen days and the remembered period.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import {
  chosenWindow,
  isSameRange,
  monthWindow,
  stepped,
  type V2BikriRange,
  windowKey,
  windowQuery,
  yearWindow,
} from './V2BikriRange.ts'
import { V2BikriYaad } from './V2BikriYaad.ts'

const now = new Date(2026, 0, 15, 12)
const days = (kind: 'din' | 'range' | 'mahina' | 'saal', from: string, to = from) =>
  ({ kind, from, to }) as V2BikriRange
const january = days('mahina', '2026-01-01', '2026-01-31')
const december = days('mahina', '2025-12-01', '2025-12-31')
const lastYear = days('saal', '2025-01-01', '2025-12-31')

// January ends at the 15th in its key, though its own end is the 31st. Seven days step back by
// their length, from the 9th to the 2nd, and become a plain range; a step forward would reach past
// today. The cases of 2000 stop at FIRST_DAY.
test.each<[V2BikriRange, key: string, before: V2BikriRange | undefined, after: V2BikriRange | undefined]>([
  [{ kind: 'aaj' }, '2026-01-15..2026-01-15', { kind: 'kal' }, undefined],
  [{ kind: 'kal' }, '2026-01-14..2026-01-14', { kind: 'parson' }, { kind: 'aaj' }],
  [{ kind: 'parson' }, '2026-01-13..2026-01-13', days('din', '2026-01-12'), { kind: 'kal' }],
  [{ kind: 'saatDin' }, '2026-01-09..2026-01-15', days('range', '2026-01-02', '2026-01-08'), undefined],
  [january, '2026-01-01..2026-01-15', december, undefined],
  [december, '2025-12-01..2025-12-31', days('mahina', '2025-11-01', '2025-11-30'), january],
  [lastYear, '2025-01-01..2025-12-31', days('saal', '2024-01-01', '2024-12-31'), yearWindow(2026, now)],
  [days('din', '2000-01-01'), '2000-01-01..2000-01-01', undefined, days('din', '2000-01-02')],
  [
    days('range', '2000-01-02', '2000-01-03'),
    '2000-01-02..2000-01-03',
    undefined,
    days('range', '2000-01-04', '2000-01-05'),
  ],
  [
    days('mahina', '2000-01-01', '2000-01-31'),
    '2000-01-01..2000-01-31',
    undefined,
    days('mahina', '2000-02-01', '2000-02-29'),
  ],
  [{ kind: 'sab' }, 'sab', undefined, undefined],
])('a period has its days, and periods beside it: %j', (range, key, before, after) => {
  expect(windowKey(range, now)).toBe(key)
  // "sab" has no dots to split at, so end_date is undefined and the query must be empty.
  const [start_date, end_date] = key.split('..')
  expect(windowQuery(range, now)).toEqual(end_date ? { start_date, end_date } : {})
  expect([stepped(range, -1, now), stepped(range, 1, now)]).toEqual([before, after])
})

test('what has not come yet can’t be chosen, and today chosen in a calendar is a date', () => {
  expect(chosenWindow({ from: '2026-01-15', to: '2026-01-15' }, now)).toEqual(days('din', '2026-01-15'))
  expect(chosenWindow({ from: '2026-01-01', to: '2026-01-16' }, now)).toBe('bhavishya')
  expect(chosenWindow({ from: '2026-01-09', to: '2026-01-08' }, now)).toBe('ulta')
  expect([monthWindow(2026, 2, now), yearWindow(2027, now)]).toEqual([undefined, undefined])
  // Month 0 of 2026 is December 2025, which lets a step back from January cross the year.
  expect(isSameRange(monthWindow(2026, 0, now)!, december)).toBe(true)
})

test('the period last chosen is there until somebody else signs in', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const memory = phone.app.get(V2BikriYaad)
  memory.remember(december)
  expect(memory.range).toBe(december)
  await phone.app.session.clearSession()
  // The range was kept with the session's generation; under another one yesterday is given
  // instead.
  expect(memory.range).toEqual({ kind: 'kal' })
})
