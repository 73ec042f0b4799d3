import { expect, test } from 'vitest'
import { readNumber } from './askNumber.tsx'

test.each([
  ['2001', 2000],
  [' 7 ', 7],
  ['2.5', 2.5],
  ['1,250', 1250],
  ['10,5', 0],
  ['-3', 0],
  ['1e1', 0],
  ['abc', 0],
  ['.', 0],
  ['', 0],
])('"%s" typed, of at most 2000, is %d', (typed, number) => expect(readNumber(typed, 2000)).toBe(number))
