/*
 * Checks how the edits of a draft are put into words, against a saved result of two rows with
 * quantities 3 and 5.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { NO_REVIEW } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { editsText } from './saleWords.ts'
import { smartSaleTexts } from './texts/index.ts'

test('a draft names what its user has changed, not what was read', () => {
  const t = testApp().app.get(Bhasha).of(smartSaleTexts)
  const resultJson = { status: 'success', extracted_items: [{ quantity: 3 }, { quantity: 5 }] }
  const edits = (snapshot: object) => editsText(t, { resultJson, review: { ...NO_REVIEW, snapshot: { ...snapshot } } })
  expect(edits({ edited_quantities: { 0: 3, 1: 5 }, edited_mrp: {}, added_items: [] })).toBe('')
  // Row 0 went from 3 to 4 while row 1 kept its 5, so only one quantity counts.
  expect(edits({ edited_quantities: { 0: 4, 1: 5 }, edited_mrp: { 1: 90 }, added_items: [{}, {}] })).toBe(
    '1 qty edit · 1 MRP edit · 2 manual rows',
  )
  // Leakage is counted in bottles and not in rows, so one row with 2 gives "2 leaked bottles".
  // Keys that the snapshot lacks count as nothing.
  expect(edits({ picked_products: { 0: {}, 1: {} }, leakage: { 1: 2 }, confirmed_setup_rescue: [1] })).toBe(
    '2 changed brands · 2 leaked bottles · 1 confirmed row',
  )
})
