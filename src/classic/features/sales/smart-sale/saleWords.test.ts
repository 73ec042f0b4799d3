import { expect, test } from 'vitest'
import { NO_REVIEW } from '#classic/data/sales/smart-sale/SmartSaleDraft.ts'
import { editsText } from './saleWords.ts'

test('a draft names what its user has changed, not what was read', () => {
  const resultJson = { status: 'success', extracted_items: [{ quantity: 3 }, { quantity: 5 }] }
  const edits = (snapshot: object) => editsText({ resultJson, review: { ...NO_REVIEW, snapshot: { ...snapshot } } })
  expect(edits({ edited_quantities: { 0: 3, 1: 5 }, edited_mrp: {}, added_items: [] })).toBe('')
  expect(edits({ edited_quantities: { 0: 4, 1: 5 }, edited_mrp: { 1: 90 }, added_items: [{}, {}] })).toBe(
    '1 qty edit · 1 MRP edit · 2 manual rows',
  )
})
