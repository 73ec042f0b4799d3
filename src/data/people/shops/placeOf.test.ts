/*
 * Checks the order in which address and licence are tried among shops of one name, which are
 * compared without regard to case and outer spaces.
 */
import { expect, test } from 'vitest'
import { placeOf } from './placeOf.ts'

test('shops of one name are told apart by their address, or else by their licence; others by their name alone', () => {
  const [name, address, licenseNumber] = ['Balaji Wines', 'Lake Road', 'BVL-1']
  const shops = [
    { id: 'a', name, address, licenseNumber },
    { id: 'b', name: 'balaji wines ', address: 'Hill Road', licenseNumber: '' },
    { id: 'c', name, address, licenseNumber: 'BVL-3' },
    { id: 'd', name: 'Temple Wines', address, licenseNumber },
    { id: 'e', name, address: '', licenseNumber: '' },
  ]
  // "a" shares its address with "c", so its licence decides; "e" has neither to show.
  const places = ['a', 'b', 'c', 'd', 'e', 'gone'].map((id) => placeOf(id, shops))
  expect(places).toEqual(['BVL-1', 'Hill Road', 'BVL-3', undefined, undefined, undefined])
})
