/*
 * Pins the wording of an age, including a future time and values that are rounded down.
 */
import { expect, test } from 'vitest'
import { agePehle } from './agePehle.ts'

test.each([
  [-5, 'abhi'],
  [0.5, 'abhi'],
  [59, '59 minute pehle'],
  [90, '1 ghante pehle'],
  [26 * 60, '1 din pehle'],
])('%s minutes ago is "%s"', (minutes, text) => {
  const now = new Date('2026-01-05T06:00:00Z')
  expect(agePehle(new Date(now.getTime() - minutes * 60_000), now)).toBe(text)
})
