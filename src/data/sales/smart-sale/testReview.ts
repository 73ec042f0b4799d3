import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ReviewEdits } from './ReviewEdits.ts'
import { readSmartSaleResult } from './SmartSaleResult.ts'
import type { ReviewedRows } from './soldRows.ts'

/** What the server has read, for tests: a row is the fields that matter. */
export const testResult = (rows: readonly JsonObject[], fields: JsonObject = {}) =>
  readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows, ...fields }))

export function testReview(rows: readonly JsonObject[], size = ''): ReviewedRows {
  const { extractedItems } = testResult(rows)
  return { rows: extractedItems, edits: new ReviewEdits(extractedItems), size }
}
