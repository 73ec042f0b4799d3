import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { textForm } from '#core/logging/textForm.ts'
import { ocrJson, readOcrAnswer, readOcrItem } from './OcrSession.ts'

const now = new Date('2026-01-15T10:00:00Z')
const lineOf = (json: JsonObject) => readOcrItem(new JsonFields(json), { sessionId: 's', now })
const answerOf = (json: JsonObject) => readOcrAnswer(new JsonFields(json), { id: 'asked', now })

test.each<[JsonObject, object]>([
  [{}, { id: '', extractedText: '', parsedQuantity: undefined, matchConfidence: 0, isConfirmed: false }],
  [
    { id: 17, quantity: '12' },
    { id: '17', parsedQuantity: 12, closingStock: 12 },
  ],
  [
    { quantity: 12.7, closing_stock: 3 },
    { parsedQuantity: 12, closingStock: 12 },
  ],
  [
    { quantity: 'a dozen', parsed_quantity: 5, closing_stock: '3' },
    { parsedQuantity: 5, closingStock: 3 },
  ],
  [
    { selling_price: 450, parsed_price: 1, rate_per_unit: 2 },
    { parsedPrice: 450, ratePerUnit: 450 },
  ],
  [
    { parsed_price: ' 1.5 ', rate_per_unit: 2 },
    { parsedPrice: 1.5, ratePerUnit: 2 },
  ],
  [
    { brand_text: 'Old Fort', size_text: '750ml', match_strategy: 'alias' },
    { extractedText: 'Old Fort', parsedSize: '750ml', matchMethod: 'alias' },
  ],
  [{ verification_status: 'verified' }, { isConfirmed: true }],
  [{ verification_status: 'verified', is_confirmed: false }, { isConfirmed: false }],
])('the line %j', (json, expected) => expect(lineOf(json)).toMatchObject(expected))

test.each<[string, JsonObject, object]>([
  ['all in one', { id: 7, items: [{}] }, { id: '7', lines: 1 }],
  ['nested once more', { data: { session_id: 's' }, items: [{}, {}] }, { id: 's', lines: 2 }],
  ['a session beside its lines', { session: { status: 'completed' }, items: [{}] }, { id: 'asked', lines: 1 }],
  ['lines in the session', { session: { id: 's', items: [{}] } }, { id: 's', lines: 1 }],
  ['two names for the lines', { id: 's', items: 'none', extracted_items: [{}, {}] }, { id: 's', lines: 2 }],
  ['no lines', { id: 's' }, { id: 's', lines: 0 }],
])('an answer with %s', (_name, json, { id, lines }: { id?: string; lines?: number }) => {
  const { session, extractedItems } = answerOf(json)
  expect([session.id, extractedItems.length]).toEqual([id, lines])
})

test.each<[JsonObject, string]>([
  [{ message: 'odd', more: 1 }, 'Invalid response: missing session data. Keys: [message, more]'],
  [{ session: 'odd' }, 'session'],
  [{ id: 's', image_size: '12' }, 'image_size'],
  [{ id: 's', processing_time_ms: 1.5 }, 'processing_time_ms'],
  [{ id: 's', items: [{ match_confidence: '90' }] }, 'match_confidence'],
  [{ id: 's', items: [{ is_confirmed: 'true' }] }, 'is_confirmed'],
  [{ id: 's', items: ['odd'] }, 'items'],
  [{ id: 's', extracted_items: 'odd' }, 'extracted_items'],
])('%j is no answer', (json, fault) => expect(() => answerOf(json)).toThrow(fault))

test('what is missing is counted, and told in logs and to the server', () => {
  const items = [{ matched_product_id: 'p', match_confidence: 90 }, { match_confidence: 30.5 }]
  const { session, summary, extractedItems } = answerOf({ id: 's', expires_at: 'soon', processing_time_ms: 40, items })
  expect(session.expiresAt).toEqual(new Date('2026-01-15T11:00:00Z'))
  expect(ocrJson(summary)).toEqual({
    total_items: 2,
    matched_items: 1,
    unmatched_items: 1,
    confidence_avg: 60.25,
    processing_time_ms: 40,
    requires_review: true,
  })
  expect(answerOf({ id: 's' }).summary).toMatchObject({ confidenceAvg: 0, requiresReview: false })
  expect(textForm('OCRSession', session)).toMatch(/^OCRSession\(id: s, .*receiptDate: null, .*extractedItems: \[\]\)$/)
  const written = ocrJson(extractedItems[1]!)
  expect(written).toMatchObject({ match_confidence: 30.5, match_details: null, bounding_box: null })
  expect(Object.keys(written)).toHaveLength(29)
  expect(Object.keys(ocrJson(session))).toHaveLength(23)
})
