/*
 * Pins down how the loose JSON of a sale reading becomes typed rows and results, and what is then
 * concluded from them. Raw objects go through `JsonFields` into the readers. The rows that come
 * out are handed to the rules for match, stock and flag, and a whole result is also stored and
 * read back. The last table stands apart: it checks which server messages reach the user. The
 * tests share no state, so they may run in any order.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { readExtractedRow } from './readExtractedRow.ts'
import { exceedsStockCap, matchTier, rowFlag, stockCap } from './rowRules.ts'
import { isOpenIssue, readSmartSaleResult, savedResult } from './SmartSaleResult.ts'
import { saleAnswer } from './saleAnswer.ts'

const row = (json: object) => readExtractedRow(new JsonFields(json))

// A null falls through to the next key, but a text that can't be read does not: 'abc' leaves the
// opening stock undefined although 8 is at hand. Stock is derived: 10 + 5 gives 15 in total, and
// less 3 sold leaves 12.
test.each([
  ['stock that is worked out', { opening_stock: 10, receipt: 5, quantity: 3 }, { totalStock: 15, closingStock: 12 }],
  ['no opening', { total: 20, quantity: 4 }, { openingStock: undefined, totalStock: 20, closingStock: 16 }],
  ['no stock', { quantity: 2 }, { totalStock: undefined, closingStock: undefined, receipt: 0 }],
  ['the next key for null', { opening_stock: null, available_stock: 8 }, { openingStock: 8 }],
  ['not for what can’t be read', { opening_stock: 'abc', available_stock: 8 }, { openingStock: undefined }],
  ['a whole number as text', { quantity: '3' }, { quantity: 3 }],
  ['a text with a fraction', { quantity: '3.0' }, { quantity: 0 }],
  ['a cut number', { quantity: 3.7 }, { quantity: 3 }],
  ['another name', { brand_name: ' ', name: ' Old Fort ' }, { brandName: 'Old Fort' }],
  ['no name', {}, { brandName: '(unread — tap to set)', category: 'non_beer', matchStatus: 'unknown' }],
  ['the shop’s price', { image_rate: 620, rate: 600 }, { rate: 620, inventoryRate: 600 }],
  ['nearly the same price', { image_rate: 620, rate: 620.005, mrp: 630 }, { inventoryRate: 630 }],
  ['only a difference', { image_rate: 120, rate_difference: 20 }, { inventoryRate: 100 }],
  ['prices of 0', { system_rate: 0, db_rate: 0, inventory_rate: '450' }, { inventoryRate: 450 }],
  ['the price of an unreadable photo', { image_rate: 'x', price: 90 }, { rate: 90 }],
  [
    'confidences',
    { field_confidence: { quantity: 0.9, rate: '0.75', brand: true } },
    { fieldConfidence: { quantity: 0.9, rate: 0.75 } },
  ],
  ['odd lists', { warnings: 'x', errors: 3, cell_doubts: 'x' }, { warnings: ['x'], errors: ['3'], cellDoubts: [] }],
  [
    'lists',
    { alternative_matches: [{ name: 'x' }], cell_doubts: ['x', { field: 'sale', suggested: '4' }] },
    { alternativeMatches: [], cellDoubts: [expect.objectContaining({ field: 'sale', suggested: 4 })] },
  ],
])('a row is read: %s', (_, json, expected) => {
  // Compares just the fields that a case names, so a row may gain others without breaking the
  // table.
  expect(row(json)).toMatchObject(expected)
})

test('a result is read whole, or not at all', () => {
  const json = {
    extracted_items: [{ quantity: 1, source: 'setup_rescue' }],
    coverage_summary: [{ still_missing: '2' }],
    validation: { issues: [{ serial: '7a' }, 'x', { severity: 'high', auto_fixed: true }, { auto_fixed: true }] },
  }
  const result = readSmartSaleResult(new JsonFields(json))
  expect(result).toMatchObject({ status: 'unknown', isSuccess: false, coverage: [{ stillMissing: 2 }] })
  // The bare 'x' is dropped, so four entries give three issues. An issue that was fixed
  // automatically still counts as open when its severity is high.
  expect(result.validation?.issues.map(isOpenIssue)).toEqual([true, true, false])
  // Goes through text as a draft on the disk does: what is restored must equal what was first
  // read.
  expect(savedResult(JSON.parse(JSON.stringify(result.json)))).toEqual(result)
  for (const wrong of [
    { status: 7 },
    { extracted_items: ['x'] },
    { extracted_items: [{ needs_review: 'yes' }] },
    { validation: { date_match: 'true' } },
    undefined,
  ]) {
    // One field of the wrong type, even deep in a row, discards the whole result instead of
    // leaving half of it.
    expect(savedResult(wrong)).toBeUndefined()
  }
})

// A status of matched, ambiguous or not_found outweighs the number. Otherwise a close runner-up
// matters: 0.9 against 0.85 is only amber, while 0.6 is amber beside 0.62 but red beside 0.5.
test.each([
  [{ match_status: 'MATCHED', match_confidence: 0.5 }, 'green'],
  [{ match_confidence: 0.9, alternative_matches: [{ product_id: 'a', confidence: 0.85 }] }, 'amber'],
  [{ match_confidence: 0.6, alternative_matches: [{ product_id: 'a', confidence: 0.62 }] }, 'amber'],
  [{ match_confidence: 0.6, alternative_matches: [{ product_id: 'a', confidence: 0.5 }] }, 'red'],
  [{ match_confidence: 0.7 }, 'amber'],
  [{ match_confidence: 0.2, match_status: 'ambiguous' }, 'amber'],
  [{ match_confidence: 0.95, match_status: 'not_found' }, 'red'],
])('the match of %j is %s', (json, tier) => {
  expect(matchTier(row({ brand_name: 'Old Fort', ...json }))).toBe(tier)
})

test('a row sells no more than there is', () => {
  expect(stockCap(row({ db_stock: 5, receipt: 2 }))).toBe(7)
  expect(stockCap(row({ effective_opening: 8, db_stock: 5 }))).toBe(8)
  // The cap itself may still be sold: with 8 there, 8 passes and 9 doesn't.
  expect([8, 9].map((sold) => exceedsStockCap(row({ effective_opening: 8 }), sold))).toEqual([false, true])
  // Without any stock figure there is no cap, so even 99 passes.
  expect(exceedsStockCap(row({}), 99)).toBe(false)
  expect(exceedsStockCap(row({ no_stock_block: true }), 0)).toBe(true)
})

// Warnings add up, but an error stands alone: in the last case 2 sold of 1 leaves `needsReview`
// out of the reasons.
test.each([
  [{}, 'none', []],
  [{ needs_review: true }, 'warning', ['needsReview']],
  [{ voting_disagreement: true, purchase_missing: true }, 'warning', ['disagreement', 'purchaseMissing']],
  [{ match_status: 'ambiguous' }, 'warning', ['doubtfulMatch']],
  [{ confidence: 0.49 }, 'error', ['unreadable']],
  [{ product_id: '', was_corrected: true }, 'error', ['unmatchedFixed']],
  [{ effective_opening: 1, quantity: 2, needs_review: true }, 'error', ['oversold']],
])('the row %j is flagged as %s', (json, severity, reasons) => {
  // These defaults alone raise no flag. The case is spread last, so it can override them.
  const whole = { brand_name: 'Old Fort', product_id: 'a', match_status: 'matched', ...json }
  // The place counts from 0 and the row number from 1, so 4 becomes 5.
  expect(rowFlag(row(whole), 4)).toEqual({ severity, reasons, label: 'Old Fort', rowNumber: 5 })
})

// A case without a second text expects the message to be withheld: 151 characters are too many,
// 150 are not.
test.each<[string, string?]>([
  [' Shop \n  not found ', 'Shop not found'],
  ['x'.repeat(150), 'x'.repeat(150)],
  ['x'.repeat(151)],
  ['parse()'],
  ['sale::new'],
  ['a_b.c'],
  ['a_b', 'a_b'],
])('of $0 the user reads $1', (text, said) => {
  const answer = saleAnswer(new ApiResponse({ success: false, statusCode: 500, said: text }))
  expect([answer.said, answer.reason]).toEqual([said, said ? undefined : 'hidden'])
})
