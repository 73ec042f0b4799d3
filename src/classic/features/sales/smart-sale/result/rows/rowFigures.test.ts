/*
 * Checks two helpers of rowFigures on rows made by the real result reader from server-style JSON:
 * finding a row number in the warnings, and wording the hint for products that share a name.
 */
import { expect, test } from 'vitest'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { testResult } from '#data/sales/smart-sale/testReview.ts'
import t from '../texts/en.ts'
import { aliasConflictRow, conflictingLabels, sameLabelHint } from './rowFigures.ts'

/**
 * Goes through testResult so that defaults for left-out fields apply as in a real reading.
 */
const rowsOf = (...rows: JsonObject[]) => testResult(rows).extractedItems

// The bare prefix in the first case matches without digits, so the search must go on to the next
// warning, whatever its case.
test.each([
  [['alias_conflict_row_', 'ALIAS_CONFLICT_ROW_12 (same sku)'], '12'],
  [['x alias_conflict_row_abc'], undefined],
  [[], undefined],
])('%j names row %s', (warnings, row) => expect(aliasConflictRow(rowsOf({ warnings })[0]!)).toBe(row))

// A price outranks the product id; 'abc' is under six characters, so it gets the general wording,
// while 'abcdefgh' is cut to its last six.
test.each<[string, JsonObject, JsonObject, string | undefined]>([
  ['other products', { product_id: 'abc' }, { product_id: 'b' }, 'different SKU'],
  ['a row without a product', { product_id: 'abcdefgh' }, {}, 'SKU …cdefgh'],
  ['a price that tells them apart', { product_id: 'a', system_rate: 620 }, {}, 'Master MRP ₹620'],
  ['the same product', { product_id: 'a' }, { product_id: 'a' }, undefined],
])('one name on %s', (_name, first, second, hint) => {
  // The names differ in case and outer spaces on purpose: they must still count as one.
  const rows = rowsOf({ brand_name: 'Old Fort', ...first }, { brand_name: ' old FORT', ...second })
  expect(sameLabelHint(t, rows[0]!, conflictingLabels(rows))).toBe(hint)
})
