/*
 * Each row sends a typed or pasted text through nationalDigits and then formatPhone, so the
 * expected value is both cleaned and grouped.
 */
import { expect, test } from 'vitest'
import { formatPhone, nationalDigits, phoneFormats } from './phoneFormats.ts'

/**
 * Taken by position: another order in phoneFormats would give these names to other countries.
 */
const [india, usa, uk, china] = phoneFormats

test.each([
  [india, '+91 98765 43210', '98765 43210'],
  [india, '098765 43210', '98765 43210'],
  [india, '+91 098765 43210', '98765 43210'],
  [india, '0091 98765 43210', '98765 43210'],
  [india, '919876543', '91987 6543'],
  [india, '98765', '98765'],
  [india, '987654', '98765 4'],
  [india, '98765432109', '98765 43210'],
  [usa, '5551234567', '(555) 123-4567'],
  [usa, '555', '(555'],
  [uk, '07700 900123', '7700 900123'],
  [china, '13800138000', '138 0013 8000'],
])('$0.name: "%s" reads "%s"', (country, typed, shown) => {
  expect(formatPhone(nationalDigits(typed, country), country)).toBe(shown)
})
