/*
 * Pins how typed text is read: trimmed, capped at 12, and 0 unless plain decimal.
 */
import { expect, test } from 'vitest'
import { readNumber } from './askNumber.tsx'

test.each([
  ['20', 12],
  [' 7 ', 7],
  ['2.5', 2.5],
  ['-3', 0],
  ['1e1', 0],
  ['abc', 0],
  ['.', 0],
  ['', 0],
])('"%s" typed, of at most 12, is %d', (typed, number) => expect(readNumber(typed, 12)).toBe(number))
