/*
 * Runs one set of dates and ages through datesOf in several languages and compares the exact
 * wording. All ages count from a fixed `now`, so the results don't depend on the day of the run.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { datesOf } from './dates.ts'

/**
 * Noon in India, so 30 hours earlier is 6 AM of the day before: "Yesterday".
 */
const now = new Date('2026-01-15T06:30:00Z')
const hoursAgo = (hours: number) => new Date(now.getTime() - hours * 3_600_000)

test('dates and ages speak the reader’s language, English by the letter', async () => {
  const app = new App(testPlatform())
  const say = async (language: 'en' | 'hinglish' | 'hi' | 'kn' | 'te') => {
    await app.get(Bhasha).change(language)
    // Taken only after the change, because datesOf binds the texts of the language that is current
    // when it is called.
    const { date, moment, age } = datesOf(app)
    return [
      date('2025-09-05', "EEEE, MMMM d, yyyy 'at' HH:mm"),
      moment(new Date('2026-03-04T19:00:00Z')),
      age(hoursAgo(1), 'long', { now }),
      age(hoursAgo(2), 'short', { now }),
      age(hoursAgo(30), 'long', { now }),
      age(hoursAgo(240), 'short', { now, older: { date: 'd MMMM' } }),
    ]
  }
  // 19:00 UTC on 4 March is already 00:30 on 5 March in India.
  expect(await say('en')).toEqual([
    'Friday, September 5, 2025 at 00:00',
    '05 Mar 2026, 12:30 AM',
    '1 hour ago',
    '2h ago',
    'Yesterday',
    '5 January',
  ])
  // The day now stands before the month, and "at" has become a comma.
  expect(await say('hinglish')).toEqual([
    'Friday, 5 September 2025, 00:00',
    '05 Mar 2026, 12:30 AM',
    '1 ghanta pehle',
    '2 ghante pehle',
    'Kal',
    '5 January',
  ])
  expect(await say('hi')).toEqual([
    'शुक्रवार, 5 सितंबर 2025, 00:00',
    '05 मार्च 2026, 12:30 AM',
    '1 घंटा पहले',
    '2 घंटे पहले',
    'कल',
    '5 जनवरी',
  ])
  // One hour and two hours take different forms in Telugu.
  expect((await say('te')).slice(2, 4)).toEqual(['1 గంట క్రితం', '2 గంటల క్రితం'])
  // Cut short, these months would read "people".
  const january = async (language: Parameters<typeof say>[0]) => {
    // Called only to switch the language; its lines are dropped.
    await say(language)
    return datesOf(app).date('2026-01-02', 'dd MMM yyyy')
  }
  expect(await january('hi')).toBe('02 जनवरी 2026')
  expect(await january('kn')).toBe('02 ಜನವರಿ 2026')
})
