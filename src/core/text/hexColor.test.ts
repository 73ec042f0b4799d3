/*
 * Checks that the strength moves from the front to the end, and that unreadable text gives the
 * fallback.
 */
import { expect, test } from 'vitest'
import { parseHexColor } from './hexColor.ts'

// "#FFFFF" is padded to 000fffff, so its strength becomes 00.
test.each([
  ['#0B6E69', '#0b6e69ff'],
  [' 0B6E69 ', '#0b6e69ff'],
  ['#800B6E69', '#0b6e6980'],
  ['#FFFFF', '#0fffff00'],
  ['teal', '#e5e5ea'],
  ['', '#e5e5ea'],
  ['red; background: url(x)', '#e5e5ea'],
])('%j is the colour %s', (text, colour) => expect(parseHexColor(text)).toBe(colour))

test('a colour that can’t be read is the one that its place has', () => {
  expect(parseHexColor(undefined, '#0d47a1')).toBe('#0d47a1')
})
