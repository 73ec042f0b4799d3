import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addDays, businessToday, daysBetween, phoneToday, readIsoDay, startOfDay } from './businessDay.ts'
import { formatDate } from './dateText.ts'
import { type AgeLook, formatAge } from './elapsed.ts'
import { dayOfMonth, lastOfMonth, moveMonth } from './months.ts'
import { dayOf, readDateTime } from './readTime.ts'
import { istTimestamp, localTime, utcInstant } from './wireTime.ts'

beforeEach(() => void vi.stubEnv('TZ', 'Asia/Kolkata'))
afterEach(() => void vi.unstubAllEnvs())

test('the business day is India’s, the phone’s day its own', () => {
  const lateInIndia = new Date('2024-05-01T19:00:00Z')
  expect([businessToday(lateInIndia), phoneToday(lateInIndia)]).toEqual(['2024-05-02', '2024-05-02'])
  vi.stubEnv('TZ', 'Europe/London')
  expect([businessToday(lateInIndia), phoneToday(lateInIndia)]).toEqual(['2024-05-02', '2024-05-01'])
})

test('a day must exist and be written in full', () => {
  expect(readIsoDay(' 2024-02-29 ')).toBe('2024-02-29')
  for (const wrong of ['2024-02-30', '2023-02-29', '2024-2-3', '2024-13-01', '2024-05-01T00:00', '', 20240501, null])
    expect(readIsoDay(wrong)).toBeUndefined()
})

test('days are counted by the calendar, also where a day has 23 hours', () => {
  vi.stubEnv('TZ', 'Europe/London')
  expect([addDays('2024-03-31', 1), addDays('2024-03-01', -1), addDays('2023-12-31', 1)]).toEqual([
    '2024-04-01',
    '2024-02-29',
    '2024-01-01',
  ])
  expect([daysBetween('2024-03-30', '2024-04-01'), daysBetween('2024-04-01', '2024-03-30')]).toEqual([2, -2])
  expect([moveMonth('2025-01-31', -1), moveMonth('2024-12-01', 1)]).toEqual(['2024-12-01', '2025-01-01'])
  expect([dayOfMonth(2024, 3, 0), dayOfMonth(2023, 2, 30), lastOfMonth('2024-02-10')]).toEqual([
    '2024-02-29',
    '2023-03-02',
    '2024-02-29',
  ])
})

test('server times: without a zone they are the phone’s, and what doesn’t exist gives nothing', () => {
  const noon = new Date('2024-05-01T06:30:00Z')
  for (const text of [
    '2024-05-01T12:00:00',
    '2024-05-01 12:00',
    '2024-05-01T06:30:00.000000000Z',
    '2024-05-01T12:00:00+0530',
  ])
    expect(readDateTime(text)).toEqual(noon)
  expect(readDateTime('2024-05-01')).toEqual(startOfDay('2024-05-01'))
  for (const wrong of ['2024-02-30T10:00:00Z', '2024-05-01T25:00:00', '2024-05-01T10', 'yesterday', ''])
    expect(readDateTime(wrong)).toBeUndefined()
})

test.each([
  ['2024-03-01T00:00:00.000Z', '2024-03-01'],
  ['2024-03-01T00:00:00.000', '2024-03-01'],
  ['2024-02-29T18:30:00Z', '2024-03-01'],
  ['2024-03-01T20:00:00Z', '2024-03-02'],
  ['2024-03-01', '2024-03-01'],
  ['soon', undefined],
])('the day of %s is %s', (time, day) => {
  expect(dayOf(time)).toBe(day)
  if (time === '2024-03-01T00:00:00.000Z' || time === '2024-02-29T18:30:00Z') {
    vi.stubEnv('TZ', 'America/New_York')
    expect(dayOf(time)).toBe(day)
  }
})

test('patterns write English names, and India’s clock on every phone', () => {
  const time = new Date('2025-09-04T18:35:07.008Z')
  expect(formatDate(time, 'dd MMM yyyy, hh:mm a')).toBe('05 Sep 2025, 12:05 AM')
  expect(formatDate('2025-09-05', "EEEE, MMMM d, y 'at' EEE")).toBe('Friday, September 5, 2025 at Fri')
  expect([localTime(time), utcInstant(time)]).toEqual(['2025-09-05T00:05:07.008', '2025-09-04T18:35:07.008Z'])
  vi.stubEnv('TZ', 'America/New_York')
  expect(formatDate(time, 'd/M/yyyy h:mm a', 'india')).toBe('5/9/2025 12:05 AM')
  expect(istTimestamp(time)).toBe('2025-09-05T00:05:07.008+05:30')
})

const MINUTE = 1
const HOUR = 60
const DAY = 1440
test.each<[minutes: number, 'short' | 'long', AgeLook, string]>([
  [-2, 'short', {}, 'Just now'],
  [0.9, 'short', { justNow: 'just now' }, 'just now'],
  [59 * MINUTE, 'short', {}, '59m ago'],
  [HOUR, 'short', {}, '1h ago'],
  [7 * DAY - 1, 'short', {}, '6d ago'],
  [7 * DAY, 'short', {}, 'Jan 8'],
  [8 * DAY, 'short', { older: { date: 'd/M/yyyy' } }, '7/1/2026'],
  [20 * DAY, 'short', { older: 'weeks' }, '2w ago'],
  [20 * DAY, 'short', { older: 'months' }, '20d ago'],
  [45 * DAY, 'short', { older: 'months' }, '1mo ago'],
  [362 * DAY, 'short', { older: 'months' }, '1y ago'],
  [MINUTE, 'long', {}, '1 minute ago'],
  [5 * HOUR, 'long', {}, '5 hours ago'],
  [30 * HOUR, 'long', {}, 'Yesterday'],
  [6 * DAY, 'long', {}, '6 days ago'],
  [8 * DAY, 'long', {}, '1 week ago'],
  [8 * DAY, 'long', { older: { date: 'dd MMM' } }, '07 Jan'],
  [70 * DAY, 'long', { older: { date: 'd/M/yyyy', fromDays: 365 } }, '2 months ago'],
  [800 * DAY, 'long', {}, '2 years ago'],
])('%d minutes back, %s %j: %s', (minutes, style, look, text) => {
  const now = new Date('2026-01-15T06:30:00Z')
  expect(formatAge(new Date(now.getTime() - minutes * 60_000), style, { now, ...look })).toBe(text)
})
