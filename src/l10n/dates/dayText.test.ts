/*
 * Checks that days are counted by the calendar, not by hours passed.
 */
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from '../Bhasha.ts'
import { dayLabel, relativeDayText } from './dayText.ts'
import { dateTexts } from './texts/index.ts'

// Against 00:01 on 5 January, two minutes earlier is "Yesterday". Tomorrow gets its date as a
// label, but relativeDayText stops at zero and says "Today".
test.each([
  [new Date(2026, 0, 4, 23, 59), 'Yesterday', 'Yesterday'],
  [new Date(2026, 0, 5, 23, 59), 'Today', 'Today'],
  [new Date(2026, 0, 6, 0, 0), 'Tuesday, 6 January', 'Today'],
  [new Date(2025, 11, 28, 12, 0), 'Sunday, 28 December 2025', '8 days ago'],
])('a day is called as people call it: %s', (moment, label, relative) => {
  const t = new App(testPlatform()).get(Bhasha).of(dateTexts)
  const now = new Date(2026, 0, 5, 0, 1)
  expect([dayLabel(t, moment, now), relativeDayText(t, moment, now)]).toEqual([label, relative])
})
