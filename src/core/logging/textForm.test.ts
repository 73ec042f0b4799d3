/*
 * Pins the text of a record: a missing value shows as null, a date in ISO form, a nested object as
 * JSON.
 */
import { expect, test } from 'vitest'
import { textForm } from './textForm.ts'

test('a record keeps its fields in their order, also those that hold nothing', () => {
  const at = new Date(Date.UTC(2026, 2, 5))
  const fields = { id: '7', at, confidence: 0.5, vendor: undefined, items: [], box: { x: 1 } }
  expect(textForm('Receipt', fields)).toBe(
    'Receipt(id: 7, at: 2026-03-05T00:00:00.000Z, confidence: 0.5, vendor: null, items: [], box: {"x":1})',
  )
})
