import { expect, test } from 'vitest'
import { normalizeIndianMobile } from './indianMobile.ts'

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
