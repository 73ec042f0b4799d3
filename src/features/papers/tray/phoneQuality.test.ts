/*
 * Fixes the newer grading to measured photos; the numbers in a row are sharpness, mean, spread and
 * share of dark. The grainy photo shows why order matters: its sharpness of 221 would pass, but a
 * mean of 15 decides first.
 */
import { expect, test } from 'vitest'
import { gradePhoto } from './phoneQuality.ts'

/** Measured on the same page of a register, 3000 pixels long. */
test.each([
  ['clear', 849, 219, 38, 0.06, 'theek'],
  ['on a dark table', 545, 175, 75, 0.34, 'theek'],
  ['shaken', 14.6, 219, 29, 0.04, 'a2'],
  ['out of focus', 0.9, 217, 17, 0.007, 'a2'],
  ['in the dark', 4.1, 15, 3, 1, 'a3Andhera'],
  ['in the dark, with a grainy camera', 221, 15, 5, 1, 'a3Andhera'],
  ['under a lamp', 6.8, 254, 4, 0, 'a3Chamak'],
  ['under a lamp that spares the writing', 60, 243, 20, 0.001, 'theek'],
  ['with an empty pen', 8.2, 218, 4, 0, 'a5'],
])('a page %s is called what helps to take it better', (_how, sharpness, mean, spread, darkShare, result) => {
  // `true` chooses the newer grading. With false, the lamp that spares the writing (mean 243)
  // would be "a3Chamak". The width and height don't affect the result.
  expect(gradePhoto({ sharpness, mean, spread, darkShare, width: 2250, height: 3000 }, true)).toBe(result)
})
