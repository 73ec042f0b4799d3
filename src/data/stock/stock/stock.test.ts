/*
 * Pins down how stock rows are read, filtered, searched and summed up, and which product prices
 * count. Rows pass through the real reader first, so the view is tested on what it would get from
 * a server's JSON. No server is needed: the one test that fetches hands in an object with nothing
 * but `get`.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { mrpsOf } from './productMrps.ts'
import { getStock, isLow, readStock } from './Stock.ts'
import { chipsFor, findRows, inNameOrder, rowsOfChip, type StockChip, sizesOf, totalsOf } from './stockView.ts'

const read = (json: object) => readStock(new JsonFields(json))

// A row is low at its minimum, not just below it: 5 of 5 is low, 6 of 5 is not. With a minimum of
// 0, 3 bottles are enough, while none or fewer are low even without a minimum. The number 2.7 is
// cut to 2, but the text "2.7" counts as 0.
test.each([
  [{ quantity: 5, minimum_level: 5 }, 5, true],
  [{ quantity: 6, minimum_level: 5 }, 6, false],
  [{ quantity: 3, minimum_level: 0 }, 3, false],
  [{ quantity: 0 }, 0, true],
  [{ quantity: -2 }, -2, true],
  [{ quantity: '12', minimum_level: '12' }, 12, true],
  [{ quantity: '2.7' }, 0, true],
  [{ quantity: 2.7 }, 2, false],
  [{ quantity: null }, 0, true],
])('%j is so many bottles, and low or not', (json, quantity, low) => {
  expect([read(json).quantity, isLow(read(json))]).toEqual([quantity, low])
})

test('a row is read from whatever the server has of it', async () => {
  const stockIn = async (data: unknown) => {
    const server = { get: async () => new ApiResponse({ success: true, data }) }
    return (await getStock(server as unknown as ApiClient)).data
  }
  // The 7 is no object and is left out, while the other row stays: its empty `display_name` gives
  // way to the trimmed `product_name`, and its numeric id becomes text.
  expect(await stockIn({ stocks: [7, { product_name: ' Old Fort ', display_name: '', product_id: 12 }] })).toEqual([
    expect.objectContaining({ name: 'Old Fort', productId: '12', brand: '', size: '', updatedAt: undefined }),
  ])
  // An empty row still counts as a row with 0 bottles; an answer without a list gives no rows.
  expect([await stockIn([{}]), await stockIn('no list'), await stockIn({})]).toMatchObject([[{ quantity: 0 }], [], []])
  // Case and outer spaces don't matter, but "Strong Beer" is not taken for beer although the word
  // is in it.
  const kinds = ['Beer', ' lager ', 'RTD', 'Wine - Red', 'Strong Beer', 'Whisky']
  const isBeerOrWine = kinds.map((category_name) => read({ category_name }).isBeerOrWine)
  expect(isBeerOrWine).toEqual([true, true, true, true, false, false])
})

test('chips, size and search leave what was asked for, and totals of that', () => {
  const rows = inNameOrder(
    [
      {
        display_name: 'old Fort',
        brand_name: 'Fort',
        size: '750 ML',
        quantity: 20,
        updated_at: '2026-01-02T10:00:00Z',
      },
      {
        display_name: 'Kingbird',
        size: '650ml',
        quantity: -2,
        category_name: 'beer',
        updated_at: '2026-01-05T10:00:00Z',
      },
      { display_name: 'Old Fort', size: '1 Ltr', quantity: 4 },
      { size: 'Quart', quantity: 3, minimum_level: 3 },
    ].map(read),
    'Unnamed item',
  )
  const names = ({ chip, size, search = '' }: { chip?: StockChip; size?: string; search?: string }) =>
    findRows(rowsOfChip(rows, chip), size, search).map((row) => `${row.name} ${row.size}`)
  // "Old Fort" and "old Fort" are the same name to the sorting, so the size decides between them,
  // compared as text: "1 Ltr" comes before "750 ML".
  const all = ['Kingbird 650ml', 'Old Fort 1 Ltr', 'old Fort 750 ML', 'Unnamed item Quart']
  expect(names({})).toEqual(all)
  expect(chipsFor(rows)).toEqual(['beer_wine', 'baaki', 'कम'])
  // Kingbird is low with -2, the unnamed item because its 3 are just its minimum.
  expect(names({ chip: 'कम' })).toEqual(['Kingbird 650ml', 'Unnamed item Quart'])
  expect(names({ search: ' FORT ' })).toEqual(all.slice(1, 3))
  expect(names({ search: 'unnamed' })).toEqual(all.slice(3))
  // The words may come in another order than on the row, and "750ml" finds "750 ML".
  expect(names({ search: 'fort old 750ml' })).toEqual(all.slice(2, 3))
  // A litre is found by its millilitres as well: 1000 stands for "1 Ltr".
  expect(names({ search: 'old 1000' })).toEqual(all.slice(1, 2))
  expect(names({ search: '1l' })).toEqual(all.slice(1, 2))
  // A size has to match from its start: "50 ml" must not find 650 or 750.
  expect(names({ search: '50 ml' })).toEqual([])
  expect(names({ size: '1000' })).toEqual(all.slice(1, 2))
  // Sizes go by volume, which as text would put 1000 first; one without a number comes last.
  expect(sizesOf(rows)).toEqual(['650', '750', '1000', 'Quart'])
  // 20 + 4 + 3 = 27: the -2 counts as 0, or it would hide two bottles that are there. The later of
  // the two dates wins, and rows without one don't matter.
  expect(totalsOf(rows)).toEqual({ bottles: 27, changedAt: new Date('2026-01-05T10:00:00Z') })
})

test('a price counts only where there is one', () => {
  const products = [
    { id: 'a', mrp: 250 },
    { id: 'a', mrp: ' 250.0 ' },
    { id: 'b', mrp: 250 },
    { id: 'b', mrp: 260 },
    { id: 'b', mrp: 250 },
    { id: 'c', mrp: '1e3' },
    { id: 'd', mrp: 0 },
    { id: '', mrp: 9 },
    'none',
  ]
  // Both prices of "a" mean 250, so it stays. "b" has two different ones and gets none, even
  // though 250 comes twice. The others fall out for "1e3", a price of 0, an empty id and a row
  // that is no object.
  expect([...mrpsOf(products)]).toEqual([['a', 250]])
})
