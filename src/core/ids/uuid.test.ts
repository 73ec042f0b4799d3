/*
 * Runs values through the strict and the loose id pattern together.
 */
import { expect, test } from 'vitest'
import { idLike, isUuid } from './uuid.ts'

// The line break must fail: `$` without the `m` flag matches only at the very end.
test.each([
  ['9F1B2C3D-0000-4000-8000-00000000000A', true, true],
  ['9f1b2c3d-0000-0000-0000-00000000000a', false, true],
  ['9f1b2c3d-0000-6000-8000-00000000000a', false, true],
  ['9f1b2c3d-0000-4000-8000-00000000000a\n', false, false],
  ['x9f1b2c3d-0000-4000-8000-00000000000a', false, false],
  [42, false, false],
])('%j: an identifier %s, in the form of one %s', (value, uuid, like) => {
  expect([isUuid(value), idLike(value)]).toEqual([uuid, like])
})
