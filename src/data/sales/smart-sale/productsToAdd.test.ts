/*
 * Puts one small shop through productsToAdd with different sizes and kinds and compares the ids in
 * shop order, then checks the price that addedItem falls back to.
 */
import { expect, test } from 'vitest'
import type { Product } from '#data/stock/products/Product.ts'
import { addedItem } from './AddedItem.ts'
import { productsToAdd } from './productsToAdd.ts'

const product = (id: string, size: string, category = 'Whisky', name = '') =>
  ({ id, size, name, category: { name: category } }) as Product

// '750ml (Full)' is a range that takes the 700ml bottle too, while plain '750 ML' takes only its
// own. An empty size or category leaves that filter out.
test.each([
  ['750ml (Full)', 'non_beer', ['a', 'b']],
  ['750 ML', 'non_beer', ['a']],
  ['1L', 'non_beer', ['c']],
  ['', 'beer', ['d']],
  ['180ML', 'non_beer', ['e']],
  ['', 'non_beer', ['a', 'b', 'c', 'e']],
  ['', '', ['a', 'b', 'c', 'd', 'e']],
])('for a sale of %s %s', (size, category, ids) => {
  // "e" has no size field, so '180ML' can find it only by its name.
  const shop = [
    product('a', '750ml'),
    product('b', '700ml'),
    product('c', '1000ml'),
    product('d', '650ml', 'Strong BEER'),
    product('sold', '750ml'),
    product('e', '', 'Whisky', 'Night Heron 180ml'),
  ]
  const found = productsToAdd(shop, { size, category, idsInSale: new Set(['sold']) })
  expect(found.map(({ id }) => id)).toEqual(ids)
})

test('what has no price of its own is sold at the printed one, not for nothing', () => {
  const goods = { id: 'a', name: 'Night Heron', size: '750ml', sellingPrice: 0, mrp: 95 }
  expect(addedItem(goods, 2, 'non_beer')).toMatchObject({ rate: 95, amount: 190 })
})
