/*
 * Checks how the result of a sheet's AI check is read from JSON, counted and written back. `read`
 * wraps plain JSON for the parser, and most tests go through it. Reading is lenient about missing
 * keys and strict about wrong types, but a result that can't be read must never cost the sale it
 * hangs on.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import {
  criticalCount,
  hasIssues,
  parseAiValidationResult,
  validationOf,
  validationToJson,
  warningCount,
} from './AIValidationResult.ts'

const read = (json: JsonObject) => parseAiValidationResult(new JsonFields(json))

test('each field takes its first key that is there, and its own default', () => {
  expect(read({ overall_status: 'verified', status: 'failed' }).status).toBe('verified')
  // A null counts as missing, so the default applies.
  expect(read({ status: null })).toMatchObject({ status: 'pending', perItemInsights: [], aiSummary: undefined })
  expect(read({ mismatches_count: 2, mismatch_count: 5 }).mismatchCount).toBe(2)
  expect(read({ validated_at: 'soon' }).validatedAt).toBeUndefined()
  // A missing confidence means 100 for an insight but 0 for a mismatch.
  expect(read({ per_item_insights: [{}], mismatches: [{}] })).toMatchObject({
    perItemInsights: [{ matchConfidence: 100, productName: '' }],
    mismatches: [{ matchConfidence: 0 }],
  })
  // Number text is accepted and fractions are cut, 2.9 to 2; anything else gives undefined without
  // an error.
  const starts = ['3', 2.9, 'three', true].map((display_name_bold_start) => ({ display_name_bold_start }))
  const insights = read({ per_item_insights: starts }).perItemInsights
  expect(insights.map((item) => item.displayNameBoldStart)).toEqual([3, 2, undefined, undefined])
})

/**
 * Unlike the bold start, a count given as text is refused. A date must be text: 5 throws, while
 * "soon" above merely gives undefined.
 */
const wrong: JsonObject[] = [
  { mismatch_count: 5.5 },
  { mismatch_count: '5' },
  { per_item_insights: {} },
  { per_item_insights: ['Old Fort'] },
  { confidence_score: '1' },
  { validated_at: 5 },
  { ai_summary: [] },
]
test.each(wrong)('%j can’t be read, and its sale still stands with its full amount', (validation_result) => {
  expect(() => read(validation_result)).toThrow()
  // The same JSON that throws by itself is read here as part of a sale, where only the validation
  // is lost.
  const sale = readDailySalesRecord(new JsonFields({ id: '1', total_sales_amount: 45_000, validation_result }))
  expect(sale.totalSales).toBe(45_000)
  expect(validationOf(sale)).toBeUndefined()
})

test('the counts come from the summary where there is one, else from the goods', () => {
  const per_item_insights = ['critical', 'critical', 'warning', 'matched'].map((status) => ({ status }))
  const counts = (json: JsonObject) => [criticalCount(read(json)), warningCount(read(json))]
  expect(counts({ per_item_insights })).toEqual([2, 1])
  // The summary's 0 wins over two critical goods, so the fallback must test for a missing count,
  // not a falsy one.
  expect(counts({ per_item_insights, ai_summary: { critical_count: 0, warning_count: 7 } })).toEqual([0, 7])
  const issues = [{ issues: [{}] }, { issue_count: 3 }, {}]
  expect(read({ per_item_insights: issues }).perItemInsights.map(hasIssues)).toEqual([true, true, false])
})

test('what is written reads as the same again', () => {
  const check = read({
    overall_status: 'verified',
    validated_at: '2026-01-05T06:00:00Z',
    per_item_insights: [{ product_id: 'a', display_name_bold_start: 2, issues: [{ type: 'price' }] }],
    missing_items_grouped: [{ count: 1, items: [{ brand: 'Old Fort', quantity: 4, price: 120 }] }],
    mismatches: [{ type: 'quantity', entered_qty: 4 }],
    ai_summary: { overall_accuracy: 79.6 },
  })
  const written = validationToJson(check)
  // Whichever key was read, one fixed key is written: `entered_qty` comes back as
  // `entered_quantity`. Missing values are written as null.
  expect(written).toMatchObject({
    status: 'verified',
    ocr_session_id: null,
    missing_items_grouped: [{ items: [{ ocr_quantity: 4, ocr_price: 120 }] }],
    mismatches: [{ mismatch_type: 'quantity', entered_quantity: 4, notes: null }],
  })
  // This holds only if the parser also knows each key that the writer uses.
  expect(read(written)).toEqual(check)
  // A missing summary is left out altogether, not written as null.
  expect(validationToJson(read({}))).not.toHaveProperty('ai_summary')
})
