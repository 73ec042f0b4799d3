/*
 * Pins down the rules by which rows of products become brands, shelves and sums. Small helpers
 * build products and stock through the app's own readers, so defaults for missing fields are the
 * real ones. The tables check the pure helpers first; the later tests run whole lists through
 * `stockByBrand` and look at order, counts and worth.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { readStock } from '#data/stock/stock/Stock.ts'
import { haalOf, inShelfOrder, type StockHaal, shownBrands, stockByBrand } from './stockByBrand.ts'

const times = { created_at: '2026-01-05T06:00:00Z', updated_at: '2026-01-05T06:00:00Z' }
/**
 * The id serves as the name too, unless `json` brings one, since it is spread last.
 */
const sold = (id: string, json: JsonObject) => readProduct(new JsonFields({ ...times, id, name: id, ...json }))
/**
 * A pair of id and stock, ready to be an entry of the map that `stockByBrand` looks products up
 * in.
 */
const held = (product_id: string, json: JsonObject) =>
  [product_id, readStock(new JsonFields({ product_id, ...json }))] as const

// A level of 0 means none is set, so the usual 5 counts: 5 bottles are low, 6 are not. The level
// itself is still low, as 10 of 10 shows.
test.each([
  [-2, 0, 'out'],
  [0, 10, 'out'],
  [5, 0, 'low'],
  [6, 0, 'theek'],
  [10, 10, 'low'],
  [11, 10, 'theek'],
])('%i bottles with the level %i are %s', (bottles, level, haal) => {
  expect(haalOf(bottles, level)).toBe(haal)
})

// Other goods have the usual bottles in front, so 180 comes before 60; beer goes by size alone.
// Words such as Pint follow the numbers.
test.each([
  ['750 180 1000 90 Pint', false, '90 180 750 1000 Pint'],
  ['1000 180 60', false, '180 60 1000'],
  ['650 330 500', true, '330 500 650'],
  ['Pint 90 Nip 1000', true, '90 1000 Nip Pint'],
])('the sizes %s stand in order (beer: %s)', (sizes, beer, order) => {
  expect(inShelfOrder(sizes.split(' '), beer).join(' ')).toBe(order)
})

// Four of the names contain "beer" and still must not count, or their shelves would lose the order
// with the usual bottles first.
test('only beer is beer', () => {
  expect(['Strong Beer', 'Non Beer', 'non-beer', 'NONBEER', 'non_beer', 'Rum', undefined].map(isBeer)).toEqual([
    true,
    ...Array(6).fill(false),
  ])
})

test('brands are summed from what is there, by the best price that is known', () => {
  const fort = { brand_id: 'f', brand_name: 'Old Fort' }
  const products = [
    sold('1', { ...fort, size: '750 ML', cost_price: 500, mrp: 600, current_stock: 9 }),
    sold('2', { ...fort, name: 'Old Fort', size: '180ml', cost_price: 100 }),
    sold('3', { ...fort, name: 'Old Fort 180', size: '180 ml', current_stock: 3, mrp: 200 }),
    sold('4', { name: 'Desi 90ml', size: '90', current_stock: 0, mrp: 70 }),
  ]
  // Held stock goes before the product's own 9: 2 × 450 = 900. Product 3 has no entry and no cost,
  // so 3 × 200 = 600 by its MRP.
  const stock = new Map([held('1', { quantity: 2, average_cost: 450 }), held('2', { quantity: -4 })])
  const sum = stockByBrand(products, stock)
  expect(sum).toMatchObject({ low: 2, out: 1, value: 1500, basis: 'both' })
  expect(sum.brands.map(({ key, value }) => [key, value])).toEqual([
    ['Desi', 0],
    ['Old Fort', 1500],
  ])
  // The row with -4 takes nothing from the 3 bottles of the same size.
  expect(sum.brands[1]?.sizes).toEqual([
    { size: '180', quantity: 3, haal: 'low' },
    { size: '750', quantity: 2, haal: 'low' },
  ])
  const namesOf = (haal: StockHaal) => shownBrands(sum.brands, haal, '').map(({ key }) => key)
  expect([namesOf('low'), namesOf('out')]).toEqual([['Old Fort'], ['Desi']])
  expect(shownBrands(sum.brands, undefined, ' FORT ')).toHaveLength(1)
  // An MRP of 70 is known here, but with no bottle there it gives no basis, and the worth is
  // missing instead of 0.
  expect(stockByBrand([products[3]!], new Map())).toMatchObject({ value: undefined, basis: 'none' })
})

test('goods without a size are counted, too, and found when they have run out', () => {
  const { brands, out } = stockByBrand([sold('Desi', { current_stock: 28 }), sold('Mahua', {})], new Map())
  expect([out, brands.map(({ sizes }) => sizes.map(({ quantity }) => quantity))]).toEqual([1, [[28], [0]]])
  // Two bottles, though their size stands in the name alone.
  const nandi = [sold('Nandi 750ml', { current_stock: 12 }), sold('Nandi 180ml', {})]
  expect(stockByBrand(nandi, new Map()).brands.map(({ sizes }) => sizes)).toMatchObject([
    [
      { size: '180', haal: 'out' },
      { size: '750', quantity: 12 },
    ],
  ])
})

// Case and a size in the name don't matter, so 40 + 2 = 42 Lime. Added to those, the empty Orange
// would go unnoticed.
test('rows of one bottle stand together, and another bottle of that size apart, or nobody sees that it has run out', () => {
  const bay = { brand_id: 'b', brand_name: 'Coral Bay', size: '750ml' }
  const bottles = { 'Coral Bay Lime': 40, 'CORAL BAY LIME 750 ML': 2, 'Coral Bay Orange': 0 }
  const products = Object.entries(bottles).map(([id, current_stock]) => sold(id, { ...bay, current_stock }))
  const { brands, low, out } = stockByBrand(products, new Map())
  expect([low, out]).toEqual([0, 1])
  expect(brands[0]?.sizes).toMatchObject([
    { size: '750 Lime', quantity: 42, haal: 'theek' },
    { size: '750 Orange', quantity: 0, haal: 'out' },
  ])
})
