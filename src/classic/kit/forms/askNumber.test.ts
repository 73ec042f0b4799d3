/*
 * Pins down what `readNumber` accepts: 2001 is cut to the limit of 2000, an empty field is 0, and
 * "10,5" is refused where "1,250" passes.
 */
import { expect, test } from 'vitest'
import { readNumber } from './askNumber.tsx'

test.each([
  ['2001', 2000],
  [' 7 ', 7],
  ['2.5', 2.5],
  ['1,250', 1250],
  ['12.', 12],
  ['.5', 0.5],
  ['', 0],
  ['10,5', undefined],
  ['-3', undefined],
  ['1e1', undefined],
  ['.', undefined],
])('"%s" typed, of at most 2000, is %s', (typed, number) => expect(readNumber(typed, 2000)).toBe(number))
