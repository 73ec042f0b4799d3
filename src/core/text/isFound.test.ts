import { expect, test } from 'vitest'
import { isFound } from './isFound.ts'

test.each([
  ['fort old', 'Old Fort', true],
  ['  ', 'Old Fort', true],
  ['old fort rum', 'Old Fort', false],
  // With the nukta as one letter, as two, and without.
  ['खर्च', 'ख़र्च', true],
  ['\u0959र्च', 'ख\u093Cर्च', true],
  ['पांच', 'पाँच', true],
])('"%s" among "%s": %s', (search, text, found) => {
  expect([isFound(search, text), isFound(text, text)]).toEqual([found, true])
})
