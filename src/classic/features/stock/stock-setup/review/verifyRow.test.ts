/*
 * Checks the path from a photographed label to the item that would be sent, for a row matched to
 * one known product. The photo picker is replaced and the server's answer is set beforehand, so
 * the label's text and the reply to the question are what varies.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { NO_CHOICES } from '../choices.ts'
import { ReviewState } from './ReviewState.ts'
import { verifyRow } from './verifyRow.ts'

vi.mock('#kit/photos/pickLabelPhoto.ts', () => ({ pickLabelPhoto: async () => new Blob(['label']) }))

// The second value is the reply, and undefined means that no question is expected. The first label
// differs from the row's name as text, but still leads to the same product, so it passes without
// asking.
test.each([
  ['OLD FORT 750 ML', undefined, 'fort'],
  ['Old Fort Reserve', false, 'fort'],
  ['Old Fort Reserve', true, ''],
])('a label that says "%s" makes another product only when he says so (%s)', async (label, isAnother, productId) => {
  const phone = testApp()
  const { app, world, order } = phone
  await signIn(phone, '9000000003')
  const items = [{ product_id: 'fort', status: 'matched', matched_display_name: 'Old Fort', stock_quantity: 24 }]
  const review = new ReviewState(app, {
    shop: world.get(Shops).all[0]!,
    jobId: 'job',
    paths: [],
    result: readSmartStockResult(new JsonFields({ items })),
    choices: { ...NO_CHOICES, size: '750ml (Full)' },
    goods: { products: new Map(), stock: undefined },
  })
  // The confidence lies above the 0.7 that verifyRow asks for; below it the label's name would be
  // ignored and no question would come.
  const body = { canonical_name: label, confidence: 0.9 }
  await order('fail', { path: '/api/inventory/stocks/smart-setup/verify-row', status: 200, body })
  // Not awaited yet, because it doesn't end before the question is answered further down.
  const verified = verifyRow(app, review, review.rows[0]!, 'front')
  if (isAnother !== undefined) {
    await vi.waitFor(() => expect(pageStack.open).toHaveLength(1))
    // The question is whether it is the same bottle, so the reply is the opposite of isAnother.
    testHand.answer(() => !isAnother)
  }
  await verified
  expect(review.items()).toMatchObject([{ product_id: productId, brand_name: productId ? 'Old Fort' : label }])
})
