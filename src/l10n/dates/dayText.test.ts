import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from '../Bhasha.ts'
import { dayLabel } from './dayText.ts'
import { dateTexts } from './texts/index.ts'

test.each([
  [new Date(2026, 0, 4, 23, 59), 'Yesterday'],
  [new Date(2026, 0, 5, 23, 59), 'Today'],
  [new Date(2026, 0, 6, 0, 0), 'Tuesday, 6 January'],
  [new Date(2025, 11, 28, 12, 0), 'Sunday, 28 December 2025'],
])('a day is called as people call it: %s', (moment, label) => {
  const t = new App(testPlatform()).get(Bhasha).of(dateTexts)
  expect(dayLabel(t, moment, new Date(2026, 0, 5, 0, 1))).toBe(label)
})
