/*
 * Checks which rows count as one bottle, and what a shelf shows once such rows are joined,
 * filtered and sorted. bottleKey() gives rows of one bottle the same key. pairWithStock() puts the
 * shop's records beside the products, and buildVisibleProducts() makes the visible list from the
 * pairs. A wrong match would add up the stock of different goods, so the pairs that must stay
 * apart matter as much as those that match.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { bottleKey } from '../stock/bottleKey.ts'
import { readStock } from '../stock/Stock.ts'
import { readProduct } from './Product.ts'
import { buildVisibleProducts, pairWithStock, type SortOption, totalPieces } from './shownProducts.ts'

const times = { created_at: '2026-01-05T06:00:00Z', updated_at: '2026-01-05T06:00:00Z' }
const product = (json: object) => readProduct(new JsonFields({ ...times, ...json }))

// A size may stand in the name, in its own field or in both, and "Quarter" is 180 ml. The number
// in "Old Fort 180" is dropped only beside a size of 180 ml; beside 750 ml it belongs to the name.
// Names in other scripts differ by a vowel sign alone, and those without any letter are compared
// as they stand.
test.each([
  ['Royal Stag', '180ml', 'ROYAL  STAG - 180 ml', 'Quarter', true],
  ['Old Fort', '1L', 'Old Fort', '1000 ML', true],
  ['Old Fort', 'Bulk', 'Old Fort', 'BULK', true],
  ['राजा पसंद', '750ml', 'शाही महुआ', '750ml', false],
  ['ರಾಜಾ', '750ml', 'ರಾಜಿ', '750ml', false],
  ['Growler', '1.5L', 'Growler', '1.75L', false],
  ['Twin Pack', '2x375ml', 'Twin Pack', '2x180ml', false],
  ['Old Fort', '1,000 ml', 'Old Fort', '1L', true],
  ['Kite', '650ml', 'Kite', '650ml Can', false],
  ['Kite', '650ml', 'Kite 650ml Can', '650ml', false],
  ['Kite 650ml Can', '650ml', 'Kite', '650 ML (CAN)', true],
  ['Kite 650ml Can', '650ml Can', 'Kite', '650ml Can', true],
  ['Old Fort - 750 ml pet', '750ml', 'Old Fort PET', '750ml', true],
  ['Nandi Special 750ml', '', 'Nandi Special 180ml', '', false],
  ['Nandi Special 750ml', '', 'Nandi Special', '750 ML', true],
  ['Nandi Special 750ml', 'N/A', 'Nandi Special 180ml', 'N/A', false],
  ['Old Fort 180', '180ml', 'Old Fort', '180ml', true],
  ['Old Fort 180', '750ml', 'Old Fort', '750ml', false],
  ['Old Fort', '750ml', 'Old Fort', '750ml x 12', false],
  ['Growler', 'Bulk', 'Growler', 'Keg', false],
  ['Growler', 'Bulk', 'Growler', '6000ml', false],
  ['★★★', '750ml', '☆☆', '750ml', false],
])('%s %s and %s %s are one bottle: %s', (name, size, other, otherSize, same) => {
  const [a, b] = [product({ name, size }), product({ name: other, size: otherSize })].map(bottleKey)
  expect(a === b).toBe(same)
})

test.each([
  ['Nandi Special 750ml', 'Nandi Special 180ml'],
  ['Nandi Special Can', 'Nandi Special'],
])('%s and %s, which differ in nothing but the name that is shown, are two bottles', (...shown) => {
  // The name and the empty size are the same for both, so only the displayed name can tell the
  // keys apart.
  const [a, b] = shown.map((display_name) => bottleKey(product({ name: 'Nandi Special', display_name, size: '' })))
  expect(a).not.toBe(b)
})

/**
 * The first two are one bottle: same brand id, same size, typed in two ways. The last has a
 * display name unlike its name, to show which of them is searched and sorted by.
 */
const SHELF = [
  { id: 'a', name: 'Fort 750', size: '750ml', selling_price: 500, saas_brand_id: 'fort', current_stock: 5 },
  { id: 'b', name: 'Fort', size: '750 ML', selling_price: 500, saas_brand_id: 'fort', front_image_url: '/f.jpg' },
  { id: 'c', name: 'Bay', size: '180ml', selling_price: 90, brand_name: 'Coral VSOP', brand_id: 'x', current_stock: 3 },
  { id: 'd', name: 'anchor', size: '1L', selling_price: 700, display_name: 'Shown otherwise', current_stock: 9 },
].map(product)
/**
 * Only b and d have a record of their own; for a and c the count on the product is used.
 */
const STOCK = new Map(
  [
    { product_id: 'b', quantity: 7 },
    { product_id: 'd', quantity: -4 },
  ].map((json) => [json.product_id, readStock(new JsonFields(json))]),
)
const shown = (wanted: { sort?: SortOption | undefined; search?: string; isInStockOnly?: boolean }) =>
  buildVisibleProducts(
    { sort: 'recentlyAdded', search: '', isInStockOnly: false, ...wanted },
    pairWithStock(SHELF, STOCK),
  )

// The row a never shows, since it stands behind b. The search finds a brand's name but not a
// display name, and a space at the end doesn't matter. Sorting by name puts "anchor" before "Bay"
// in spite of the capital.
test.each([
  [{}, 'b c d'],
  [{ search: 'vsop' }, 'c'],
  [{ search: 'otherwise' }, ''],
  [{ search: 'bay ' }, 'c'],
  // The shop's own record counts, also when the list says otherwise.
  [{ isInStockOnly: true }, 'b c'],
  [{ sort: 'sizeHighToLow' }, 'd b c'],
  [{ sort: 'priceHighToLow' }, 'd b c'],
  [{ sort: 'nameAsc' }, 'd c b'],
  [{ sort: undefined }, 'c b d'],
] as const)('of the shelf %o shows %s', (wanted, ids) =>
  expect(
    shown(wanted)
      .products.map(({ product: { id } }) => id)
      .join(' '),
  ).toBe(ids),
)

test('rows of one bottle stand behind the best proved one, with all their bottles', () => {
  const all = shown({})
  // 7 bottles from the record of b and 5 from the product a make 12.
  expect([...all.dupInfo]).toEqual([['b', { count: 2, totalStock: 12, memberIds: ['b', 'a'] }]])
  // 12 + 3 = 15: the -4 of d takes nothing away from the others. A total given from outside, here
  // 40, is used in place of the sum.
  expect([totalPieces(all, 0), totalPieces(all, 40)]).toEqual([15, 40])
})

// Name and size are equal here, which would otherwise join them. "Unknown" says nothing about the
// bottle, so both rows have to stay visible.
test('products that nobody could name are not one bottle', () => {
  const unread = ['a', 'b'].map((id) => product({ id, name: 'Unknown', size: '750ml', current_stock: 3 }))
  const shown = buildVisibleProducts(
    { sort: 'recentlyAdded', search: '', isInStockOnly: false },
    pairWithStock(unread, undefined),
  )
  expect(shown.products).toHaveLength(2)
})
