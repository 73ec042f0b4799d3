/*
 * Checks which note stockNote gives when a row's own stock equals its group's total, differs from
 * it or is below zero.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import t from '../texts/en.ts'
import { stockNote } from './cardWords.ts'

const times = { created_at: '2026-01-05T06:00:00Z', updated_at: '2026-01-05T06:00:00Z' }
/**
 * Fields given by a case come last and so win over the defaults.
 */
const product = (json: object) => readProduct(new JsonFields({ ...times, mrp: 450, ...json }))

test.each([
  [4, 60, 'This row: 4 · group total above'],
  [4, 4, undefined],
  [-2, undefined, '-2 closing stock'],
  [-2, 5, 'This row: -2 · group total above'],
])('of %i bottles among %s it is said: %s', (own, all, words) => {
  // No total means no group at all, which is the case where a negative stock gets its own wording.
  const dup = all === undefined ? undefined : { count: 2, totalStock: all, memberIds: [] }
  expect(stockNote(t, { row: { product: product({ current_stock: own }), stock: undefined }, dup })).toBe(words)
})
