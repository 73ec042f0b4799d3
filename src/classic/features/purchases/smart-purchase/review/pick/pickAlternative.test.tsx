/*
 * Opens the sheet through `pickAlternative` with a stubbed review, and checks which index reaches
 * the review after "Confirm". Where none of the proposals is the row's product, the button has to
 * stay disabled until a card is tapped.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { purchaseItem, type SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { testView } from '#kit/testView.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { pickAlternative } from './pickAlternative.tsx'

const ALTERNATIVES = ['p1', 'p2'].map((productId) => ({
  ...{ productId, brandName: productId, displayName: undefined, size: '', costPrice: 1, confidence: 1 },
  currentStock: undefined,
}))

// The undefined index means nothing is preselected: 'p0' isn't among the proposals, so the test
// taps the second card itself and then expects 1.
test.each<[Partial<SmartPurchaseItem>, number | undefined]>([
  [{ productId: 'p2' }, 1],
  [{ productId: 'p0' }, undefined],
  [{ productId: 'p2', userSelectedIndex: 0 }, 0],
  [{}, 0],
])('"Confirm" takes the product that the row has, or waits for a tap: %j', async (row, index) => {
  testView(null)
  const pick = vi.fn()
  const review = { isShown: true, pickAlternative: pick } as unknown as PurchaseReview
  void pickAlternative(review, purchaseItem({ alternativeMatches: ALTERNATIVES, ...row }))
  const confirm = page.getByTestId('match-confirm')
  if (index === undefined) {
    await expect.element(confirm).toBeDisabled()
    await page.getByTestId('match-1').click()
  }
  await confirm.click()
  // The review is called only after the sheet's promise has resolved, so the test has to wait for
  // it.
  await vi.waitFor(() => expect(pick.mock.lastCall?.[1]).toBe(index ?? 1))
})
