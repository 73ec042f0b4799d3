/*
 * Sorts five suppliers at once: the inactive one stands last although 900 is due to him, and among
 * equal balances capital and small letters make no difference.
 */
import { expect, test } from 'vitest'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { inGodamOrder } from './inGodamOrder.ts'

test('who waits for the most comes first, equals by name, and whoever is inactive last', () => {
  const vendor = (name: string, outstandingBalance: number, isActive = true) =>
    ({ name, outstandingBalance, isActive }) as Vendor
  const all = [vendor('old', 900, false), vendor('b', 5), vendor('Z', 5), vendor('A', 5), vendor('much', 70)]
  expect(inGodamOrder(all).map(({ name }) => name)).toEqual(['much', 'A', 'b', 'Z', 'old'])
})
