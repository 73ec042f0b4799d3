/*
 * Checks in a browser that comparing two drawn letters tells scripts it can write from those it
 * can't.
 */
import { expect, test } from 'vitest'
import { canWrite } from './missingLetters.ts'

test('a phone is known to have a letter, or to lack it', () => {
  expect(['कख', 'ಕಖ', 'కఖ', 'ab'].filter((letters) => !canWrite(letters))).toEqual([])
  // Nobody has letters there.
  expect(canWrite('\u{10fffc}\u{10fffd}')).toBe(false)
})
