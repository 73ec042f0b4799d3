import { expect, test } from 'vitest'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { testResult } from '#data/sales/smart-sale/testReview.ts'
import t from '../texts/en.ts'
import { aliasConflictRow, conflictingLabels, priceChangeNote, sameLabelHint } from './rowFigures.ts'

const rowsOf = (...rows: JsonObject[]) => testResult(rows).extractedItems

test.each([
  [['alias_conflict_row_', 'ALIAS_CONFLICT_ROW_12 (same sku)'], '12'],
  [['x alias_conflict_row_abc'], undefined],
  [[], undefined],
])('%j names row %s', (warnings, row) => expect(aliasConflictRow(rowsOf({ warnings })[0]!)).toBe(row))

test.each<[string, JsonObject, JsonObject, string | undefined]>([
  ['other products', { product_id: 'abc' }, { product_id: 'b' }, 'different SKU'],
  ['a row without a product', { product_id: 'abcdefgh' }, {}, 'SKU …cdefgh'],
  ['a price that tells them apart', { product_id: 'a', system_rate: 620 }, {}, 'Master MRP ₹620'],
  ['the same product', { product_id: 'a' }, { product_id: 'a' }, undefined],
])('one name on %s', (_name, first, second, hint) => {
  const rows = rowsOf({ brand_name: 'Old Fort', ...first }, { brand_name: ' old FORT', ...second })
  expect(sameLabelHint(t, rows[0]!, conflictingLabels(rows))).toBe(hint)
})

test.each([
  ['2026-03-05T09:00:00Z', 'Price changed by Vikram today: ₹600 → ₹620'],
  ['2026-03-04T09:00:00Z', 'Price changed by Vikram 1 day ago: ₹600 → ₹620'],
  ['2026-02-26T09:00:00Z', 'Price changed by Vikram 7 days ago: ₹600 → ₹620'],
  ['2026-02-25T09:00:00Z', undefined],
])('a price changed at %s', (last_mrp_change_at, note) => {
  const change = { last_mrp_change_at, last_mrp_change_by_name: 'Vikram', last_mrp_change_previous: 600 }
  expect(priceChangeNote(t, rowsOf({ system_rate: 620, ...change })[0]!, new Date('2026-03-05T10:00:00Z'))).toBe(note)
})
