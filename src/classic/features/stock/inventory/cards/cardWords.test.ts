import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import t from '../texts/en.ts'
import { priceChangeNote, stockNote } from './cardWords.ts'

const NOW = new Date('2026-01-31T12:00:00Z')
const times = { created_at: '2026-01-05T06:00:00Z', updated_at: '2026-01-05T06:00:00Z' }
const product = (json: object) => readProduct(new JsonFields({ ...times, mrp: 450, ...json }))

test.each([
  ['2026-01-31T18:00:00Z', 420, 'today · ₹420 → ₹450'],
  ['2026-01-29T13:00:00Z', 449.6, 'yesterday'],
  ['2026-01-01T12:00:00Z', 0, '30d ago'],
  ['2025-12-31T12:00:00Z', 420, undefined],
])('a price of %s, %i before: %s', (at, before, words) => {
  const change = { last_mrp_change_at: at, last_mrp_change_previous: before }
  const note = priceChangeNote(t, product({ ...change, last_mrp_change_by_name: ' Vikram ' }), NOW)
  expect(note).toBe(words && `Price changed by Vikram ${words}`)
  expect(priceChangeNote(t, product({ ...change, last_mrp_change_by_name: '  ' }), NOW)).toBeUndefined()
})

test.each([
  [4, 60, 'This row: 4 · group total above'],
  [4, 4, undefined],
  [-2, undefined, '-2 closing stock'],
  [-2, 5, 'This row: -2 · group total above'],
])('of %i bottles among %s it is said: %s', (own, all, words) => {
  const dup = all === undefined ? undefined : { count: 2, totalStock: all, memberIds: [] }
  expect(stockNote(t, { row: { product: product({ current_stock: own }), stock: undefined }, dup })).toBe(words)
})
