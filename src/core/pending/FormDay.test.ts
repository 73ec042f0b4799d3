import { expect, test } from 'vitest'
import { testApp } from '../testApp.ts'
import { FormDay } from './FormDay.ts'

test('an entry is today’s over midnight too, until a day is chosen or it may have arrived', async () => {
  const { app, clock } = testApp()
  let isLocked = false
  const entry = new FormDay(app, () => isLocked)
  const nextDay = () => clock.move(86_400_000)
  const seen = () => [entry.day, entry.kept]
  expect(seen()).toEqual(['2026-01-15', undefined])
  await nextDay()
  expect(seen()).toEqual(['2026-01-16', undefined])

  entry.send()
  isLocked = true
  await nextDay()
  expect(seen()).toEqual(['2026-01-16', '2026-01-16'])
  isLocked = false
  // It was refused: what is sent now is another day's.
  expect(seen()).toEqual(['2026-01-17', undefined])

  entry.chosen = '2026-01-10'
  await nextDay()
  entry.send()
  expect(seen()).toEqual(['2026-01-10', '2026-01-10'])
})
