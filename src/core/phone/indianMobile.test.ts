/*
 * Pins how Indian mobile numbers are read from finished text, and what a field keeps while the
 * same digits arrive one by one.
 */
import { expect, test } from 'vitest'
import { normalizeIndianMobile, typedIndianMobile } from './indianMobile.ts'

test.each([
  ['+91 98765 43210', '9876543210'],
  ['91-9876543210', '9876543210'],
  ['09876543210', '9876543210'],
  ['919876543210', '9876543210'],
  ['9198765432', '9198765432'],
  ['0919876543210', undefined],
  ['5876543210', undefined],
  ['914876543210', undefined],
  [undefined, undefined],
])('reads %s as %s', (written, number) => {
  expect(normalizeIndianMobile(written)).toBe(number)
})

test.each([
  ['919876543210', '9876543210'],
  ['09876543210', '9876543210'],
  ['9198765432', '9198765432'],
  // One key too many is seen, and can be taken back.
  ['91987654321', '91987654321'],
  ['98765432101', '9876543210'],
])('of "%s", typed key by key, the field keeps %s', (keys, kept) => {
  // Each key is added to what the field kept, not to the raw text: a leading 0 stays through ten
  // digits and goes with the eleventh.
  expect([...keys].reduce((text, key) => typedIndianMobile(text + key), '')).toBe(kept)
})
