/*
 * Checks how a bottle's size is found and which size ranges a day's sales mark as sold. Sheets are
 * built from raw JSON fields and go through `readDailySalesRecord`, so the reader is exercised
 * together with the functions that use its records. Sold lines and shop products get their size by
 * the same reading, which is what makes the two comparable in `submittedState`.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { sizeOfProduct, sizeStats } from '#data/stock/products/goodsKind.ts'
import { submittedRanges, submittedState } from './saleSizes.ts'

/**
 * Without a name of its own a product is called by its id, which tells no size. The selling price
 * is 0, so any worth has to come from the mrp of 100.
 */
const product = (id: string, category: string, size: string, name = id) => ({
  id,
  name,
  size,
  sellingPrice: 0,
  mrp: 100,
  category: { name: category },
})

test('a product without a size tells it by its name', () => {
  expect(sizeOfProduct(product('a', 'Rum', '', 'Coral Bay 1 L'))).toBe('1000 ML')
  expect(sizeOfProduct(product('a', 'Rum', '', 'Coral Bay'))).toBe('')
})

test.each(['N/A', 'NA', '-', 'Pint'])(
  'a line whose size says "%s" was sold in the size that its name tells',
  (size) => {
    const line = { category_name: 'Rum', size, product_name: 'Coral Bay 750ml', quantity: 1 }
    const records = [readDailySalesRecord(new JsonFields({ status: 'approved', items: [line] }))]
    expect([...submittedRanges('English', records)].map(({ label }) => label)).toEqual(['750ml (Full)'])
  },
)

test('a sale of which nothing tells the size marks its kind all the same', () => {
  const line = { category_name: 'Rum', size: 'N/A', product_name: 'Coral Bay', quantity: 1 }
  const records = [readDailySalesRecord(new JsonFields({ status: 'pending', items: [line] }))]
  // The Rum line counts as sold by its category alone, so English isn't undefined; yet it covers
  // no 750 ml, so it isn't full either. Beer has no line at all.
  const goods = [product('a', 'Rum', '750ml'), product('b', 'Beer', '650ml')]
  expect([submittedState('English', goods, records), submittedState('Beer', goods, records)]).toEqual([
    'partial',
    undefined,
  ])
})

test('stock is summed by range, beer apart from all else', () => {
  const goods = [
    product('a', 'Whisky', '750ml'),
    product('b', 'Non-Beer', '1000 ml'),
    product('c', 'Strong Beer', '1L'),
  ]
  // Of the last one more was sold than anybody knew of.
  const stock = new Map(['a', 'b', 'c', 'd'].map((id) => [id, { quantity: id === 'd' ? -5 : 2 }]))
  const rows = (kind: 'Beer' | 'English') =>
    sizeStats(kind, [...goods, product('d', 'Rum', '750ml')], stock).flatMap(({ range, bottles, worth, sizes }) =>
      bottles ? [[range.label, bottles, worth, sizes.join()]] : [],
    )
  // The -5 of product d takes nothing from the 2 bottles of a in the same range, and 2 at 100 are
  // worth 200. Non-Beer counts as English although its name contains Beer.
  expect(rows('English')).toEqual([
    ['750ml (Full)', 2, 200, '750 ML'],
    ['1L+ (Large)', 2, 200, '1000 ML'],
  ])
  expect(rows('Beer')).toEqual([['Keg/Bulk', 2, 200, '1000 ML']])
})

test('one sold size marks its range, but only of its kind, and not on a rejected sheet', () => {
  const record = (status: string, category_name: string, size: string, product_name = '') =>
    readDailySalesRecord(new JsonFields({ status, items: [{ category_name, size, product_name, quantity: 1 }] }))
  const records = [record('pending', 'Beer', '650 ML'), record('rejected', 'Rum', '180ml')]
  expect([...submittedRanges('Beer', records)].map(({ label }) => label)).toEqual(['650ml'])
  expect(submittedRanges('English', records).size).toBe(0)
  const named = [record('pending', 'Rum', '', 'Coral Bay 1 L')]
  expect([...submittedRanges('English', named)].map(({ label }) => label)).toEqual(['1L+ (Large)'])
  // Product and line both read 1 L from the name, so the only size in the shop is covered.
  expect(submittedState('English', [product('a', 'Rum', '', 'Coral Bay 1 L')], named)).toBe('full')
})
