/*
 * Looks up rows by name and size in one small index, to show which spellings meet in one key and
 * which product wins when several do.
 */
import { expect, test } from 'vitest'
import { GoodsByBottle } from './bottleKey.ts'

const GOODS = [
  { id: 'can', name: 'Kite Strong 330ml Can', size: '330ml' },
  { id: 'behind', name: 'Old Fort', displayName: 'Old Fort Gold', size: '750ml' },
  { id: 'fort', name: 'OLD FORT - 750 ml', size: '750 ML' },
  { id: 'again', name: 'Old Fort', displayName: '', size: '750' },
  { id: 'unread', name: 'Unknown', size: '750ml' },
]
/**
 * Three goods share the key of "old fort" at 750: `fort` and `again` by their shown names, then
 * `behind` by its hidden one.
 */
const goods = new GoodsByBottle(GOODS)

test.each([
  ['Kite Strong', '330ml', undefined],
  ['Kite Strong', '330 ML can', 'can'],
  ['old fort', '750ml', 'fort'],
  ['Old Fort Gold 750', '750ml', 'behind'],
  ['Old Fort', '180ml', undefined],
  ['Unknown', '750ml', undefined],
  ['', '750ml', undefined],
])('%s of %s is %s', (name, size, id) => expect(goods.find({ name, size })?.id).toBe(id))

test('of two that are one bottle, a row stays with its own', () => {
  // `GOODS[0]` is the can, which is not among those found, so the first one found answers instead.
  const ownOf = (at: number) => goods.find({ name: 'Old Fort', size: '750ml' }, GOODS[at])?.id
  expect([ownOf(3), ownOf(2), ownOf(0)]).toEqual(['again', 'fort', 'fort'])
})
