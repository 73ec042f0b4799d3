/*
 * Opens the edit sheet in a browser and checks that a price which can't be read blocks saving
 * until it is put right.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { purchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { testView } from '#kit/testView.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { editRow } from './editRow.tsx'

test('a cost that can’t be read is marked, and the old one isn’t kept without a word', async () => {
  const { app } = testView(null)
  const change = vi.fn()
  const row = purchaseItem({ quantityBottles: 2, dbCostPrice: 400 })
  // Not awaited, because editRow settles only after the sheet has closed, and the steps below are
  // what closes it.
  void editRow(app, { isShown: true, change } as unknown as PurchaseReview, row)
  const cost = page.getByTestId('edit-cost')
  await userEvent.fill(cost, '410,5')
  await page.getByTestId('edit-save').click()
  await expect.element(cost).toHaveAttribute('aria-invalid', 'true')
  expect(change).not.toHaveBeenCalled()
  await userEvent.fill(cost, '410.5')
  await page.getByTestId('edit-save').click()
  // The sheet closes first and change is called after that, so the call has to be waited for.
  await vi.waitFor(() => expect(change.mock.lastCall?.[1]).toMatchObject({ userCostPrice: 410.5 }))
})
