/*
 * Tries keys against tenant 1, user 7: whole ids must match, side by side in that order, or the
 * user's leads before a colon.
 */
import { expect, test } from 'vitest'
import { isEntryOf } from './ownEntries.ts'

test.each([
  ['payment|1|7|vendor', true],
  ['count/1/7', true],
  ['sale::1::7::group', true],
  ['7:sale', true],
  ['payment|1|71|vendor', false],
  ['payment|11|7|vendor', false],
  ['payment|1|8|7', false],
  ['71:sale', false],
])('%s is his: %s', (key, isHis) => {
  expect(isEntryOf({ tenantId: '1', userId: '7' })(key)).toBe(isHis)
})
